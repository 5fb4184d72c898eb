import { Injectable, inject } from '@angular/core';
import { Router } from '@angular/router';
import { BehaviorSubject, filter, switchMap } from 'rxjs';
import type { OneSignalMessage } from '../core/records/channel';
import { SetOneSignalMessage } from '../core/store/app';
import type { AppState } from '../core/store/root';
import { selectVisitor } from '../core/store/selectors';
import { injectState } from '../core/store/state';
import { type PushService, startPush } from '../platform/push';
import { injectDialogs } from '../ui/dialogs';
import { CustomerRecord } from './record/customer-record';

/** Returns the customer's mobile number. Empty for guests; `null` until the login state is known. */
const mobileOf = (state: AppState) => state.auth.user?.mobile ?? (selectVisitor(state) === 'guest' ? '' : null);

const noticeId = 'push-message';

/** Registers the device for push messages, and opens the page that a tapped message belongs to. */
@Injectable({ providedIn: 'root' })
export class OneSignalService {
  private readonly state = injectState();
  private readonly dialogs = injectDialogs();
  private readonly router = inject(Router);
  private readonly record = inject(CustomerRecord);
  private service?: ReturnType<typeof startPush>;
  /** Emits to register the device: at the start, and after the customer was asked to allow push messages. */
  private readonly registration = new BehaviorSubject<void>(undefined);

  startListening() {
    this.service = startPush(this.state.group(), message => this.open(message));
    this.registration
      .pipe(
        switchMap(() => this.state.watch(mobileOf)),
        filter(mobile => mobile !== null),
        switchMap(mobile => this.register(mobile)),
        filter(Boolean),
      )
      .subscribe(device => {
        void this.record.save(() => ({ device: { ...device, timestamp: `${Date.now()}` } }), { quiet: true });
      });
  }

  async askPermission() {
    await this.attempt(service => service.askPermission());
    this.registration.next();
  }

  private async register(mobile: string) {
    const group = this.state.group()?.group ?? '';
    const version = this.state.now(state => state.platformInfo.versionNumber);
    const device = await this.attempt(service => service.register({ mobile, group, ...(version && { version }) }));
    return mobile ? device : null;
  }

  /** Calls `use` with the push service. Ignores errors, since the app works without push messages. */
  private async attempt<T>(use: (service: PushService) => Promise<T>) {
    try {
      const service = await this.service;
      return service && (await use(service));
    } catch {
      return null;
    }
  }

  private async open(message: OneSignalMessage) {
    const { title, body = '', additionalData } = message;
    const reason = additionalData?.reason;
    if (reason === 'reviewAnswer') {
      // The ratings page loads the reviews, then opens the review to which the message belongs.
      this.state.dispatch(new SetOneSignalMessage(message));
      void this.router.navigateByUrl('/ratings', { replaceUrl: true });
    }
    if (reason === 'reviewNotification') this.showOrders(message, '?openReviewFirstOrder=true');
    if (reason !== 'orderStatusUpdate') return;
    const buttons = ['OK', { text: 'view', role: 'view' }];
    // Closes the former message, since only the newest status matters.
    this.dialogs.close(noticeId);
    const { role } = await this.dialogs.alert(body, { id: noticeId, header: title, buttons });
    if (role === 'view') this.showOrders(message);
  }

  /** Opens the orders page, or reloads it if it is open. */
  private showOrders(message: OneSignalMessage, query = '') {
    if (this.router.url === '/orders') {
      this.state.dispatch(new SetOneSignalMessage({ ...message, updatedTimestamp: Date.now() }));
    } else void this.router.navigateByUrl(`/orders${query}`, { replaceUrl: true });
  }
}
