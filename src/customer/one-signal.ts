import { Injectable, inject } from '@angular/core';
import { Router } from '@angular/router';
import { filter, switchMap } from 'rxjs';
import type { OneSignalMessage } from '../core/records/channel';
import { SetOneSignalMessage } from '../core/store/app';
import type { AppState } from '../core/store/root';
import { selectVisitor } from '../core/store/selectors';
import { injectState } from '../core/store/state';
import { type PushService, startPush } from '../platform/push';
import { injectDialogs } from '../ui/dialogs';
import { CustomerRecord } from './record/customer-record';

/** Empty for a guest, null until it is known who is there. */
const mobileOf = (state: AppState) => state.auth.user?.mobile ?? (selectVisitor(state) === 'guest' ? '' : null);

const noticeId = 'push-message';

/** Lets the group write to this device, and takes the customer to what a message is about. */
@Injectable({ providedIn: 'root' })
export class OneSignalService {
  private readonly state = injectState();
  private readonly dialogs = injectDialogs();
  private readonly router = inject(Router);
  private readonly record = inject(CustomerRecord);
  private service?: ReturnType<typeof startPush>;

  startListening() {
    this.service = startPush(this.state.group(), message => this.open(message));
    this.state
      .watch(mobileOf)
      .pipe(
        filter(mobile => mobile !== null),
        switchMap(mobile => this.register(mobile)),
        filter(Boolean),
      )
      .subscribe(device => {
        void this.record.save(() => ({ device: { ...device, timestamp: `${Date.now()}` } }), { quiet: true });
      });
  }

  /** Asks the customer whether messages may come. */
  async askPermission() {
    await this.attempt(service => service.askPermission());
  }

  private async register(mobile: string) {
    const group = this.state.group()?.group ?? '';
    const version = this.state.now(state => state.platformInfo.versionNumber);
    const device = await this.attempt(service => service.register({ mobile, group, ...(version && { version }) }));
    return mobile ? device : null;
  }

  /** The app goes on without messages. */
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
      // The page opens the review once it has it.
      this.state.dispatch(new SetOneSignalMessage(message));
      void this.router.navigateByUrl('/ratings', { replaceUrl: true });
    }
    if (reason === 'reviewNotification') this.showOrders(message, '?openReviewFirstOrder=true');
    if (reason !== 'orderStatusUpdate') return;
    const buttons = ['OK', { text: 'view', role: 'view' }];
    // The newest tells how the order stands now.
    this.dialogs.close(noticeId);
    const { role } = await this.dialogs.alert(body, { id: noticeId, header: title, buttons });
    if (role === 'view') this.showOrders(message);
  }

  /** The page of the orders loads them anew when it is open already. */
  private showOrders(message: OneSignalMessage, query = '') {
    if (this.router.url === '/orders') {
      this.state.dispatch(new SetOneSignalMessage({ ...message, updatedTimestamp: Date.now() }));
    } else void this.router.navigateByUrl(`/orders${query}`, { replaceUrl: true });
  }
}
