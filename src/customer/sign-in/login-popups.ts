import { Injectable, Injector, inject, signal } from '@angular/core';
import { NavigationStart, Router } from '@angular/router';
import { filter, merge } from 'rxjs';
import { SessionStorage } from '../../core/data/local-storage';
import type { NewCustomer } from '../../core/records/customer';
import { EndVisit, SetNewCustomer } from '../../core/store/auth';
import { type Visitor, selectPlatform, selectVisitor } from '../../core/store/selectors';
import { injectState } from '../../core/store/state';
import { type Dialogs, type PopupOptions, injectDialogs } from '../../ui/dialogs';
import { AnalyticsService } from '../analytics/analytics';
import { mobileNumberPopups, oneTimeCodePopups } from '../popups';

/** Kind of the phone's own prompt for the number. */
const promptId = 'mobile-prompt';

/** Asks guests to sign in. What opens here only writes `newCustomer`; talking to the server is left to `SignIn`. */
@Injectable({ providedIn: 'root' })
export class LoginPopupsService {
  private readonly state = injectState();
  private readonly dialogs = injectDialogs();
  private readonly analytics = inject(AnalyticsService);
  private readonly injector = inject(Injector);
  private readonly sessionStorage = inject(SessionStorage);
  /** Why the number or the code that was sent last will not do. It stands beside the field until that is changed. */
  readonly problem = signal('');
  private openPopups = 0;

  /**
   * What a guest wants to do as a customer. They give it up by closing the popups, going elsewhere or signing in for
   * something else.
   */
  private pendingAction?: { run: () => void; whenNothingOpen: Dialogs['whenNothingOpen'] };

  constructor() {
    const navigationStart = inject(Router).events.pipe(filter(event => event instanceof NavigationStart));
    navigationStart.subscribe(() => this.close());
    merge(navigationStart, this.state.each(EndVisit)).subscribe(() => (this.pendingAction = undefined));
    this.state.watch(selectVisitor).subscribe(visitor => void this.runPendingAction(visitor));
  }

  /**
   * Goes on with what only a customer can do as soon as there is one, and nothing lies above the page or popup of these
   * dialogs. Guests are asked to sign in, and told why.
   */
  requireLogin(action: () => unknown, { reason, dialogs = this.dialogs }: { reason?: string; dialogs?: Dialogs } = {}) {
    const visitor = this.state.visitor();
    if (visitor === 'customer') return void action();
    if (visitor === 'no-record') void this.retryVisitor();
    if (visitor === 'guest') {
      if (reason) void dialogs.toast(reason);
      this.askLogin();
    }
    this.pendingAction = {
      run: () => this.requireLogin(action, { reason, dialogs }),
      whenNothingOpen: dialogs.whenNothingOpen,
    };
  }

  /** What every login button does. A number that is known already is sent its code at once. */
  askLogin(mobile?: string) {
    this.pendingAction = undefined;
    this.analytics.report('login_button');
    const group = this.state.group();
    if (group?.active_reservation_app) return this.openNumberPopup();
    if (this.state.now(selectPlatform) === 'browser') return this.openNumberPopup({ auto_fill_mobile: mobile });
    this.dialogs.close(promptId);
    if (!group?.firebaseVerificationEnabled) return void this.explainTestVersion();
    // The number may come out of a session that is just being ended.
    if (mobile) return void setTimeout(() => this.requestCode(mobile), 1000);
    void this.promptNumber(this.typedNumber()).then(({ role }) => {
      if (role === 'cancel') this.pendingAction = undefined;
    });
  }

  /** Asks for the number in a popup, where a browser shows that no program is at work. */
  openNumberPopup(inputs: { auto_fill_mobile?: string; resend?: boolean } = {}) {
    const customerMobile = this.typedNumber();
    void this.trackPopup(this.dialogs.open(this.popupOfGroup(mobileNumberPopups), { customerMobile, ...inputs }));
  }

  /** Back from the code to the number, which may have been mistyped. The phone's prompt lies above the popup of the code. */
  correctNumber() {
    if (this.state.now(selectPlatform) !== 'browser') return void this.promptNumber(this.typedNumber());
    this.openNumberPopup();
    this.dialogs.close(oneTimeCodePopups.regular.id);
  }

  openCodePopup(newCustomer: NewCustomer, options?: PopupOptions) {
    void this.trackPopup(this.dialogs.open(this.popupOfGroup(oneTimeCodePopups), { newCustomer }, options));
  }

  /** Whichever of them is open. */
  close() {
    [mobileNumberPopups.regular.id, oneTimeCodePopups.regular.id, promptId].forEach(this.dialogs.close);
  }

  /** What was typed stays, to be corrected. */
  showError(reason: string) {
    if (this.openPopups) this.problem.set(reason);
    else void this.dialogs.toast(reason);
  }

  /** Answers whether there was a number to send a code to. */
  requestCode(typed: string) {
    if (!this.state.group()?.firebaseVerificationEnabled) return this.explainTestVersion();
    this.analytics.report('submit_mobile_button', { mobile: typed });
    const mobile = typed.replace(/\s/g, '');
    if (mobile) this.state.dispatch(new SetNewCustomer({ gateway: 'sms', mobile, createOneTimePass: true }));
    else void this.dialogs.toast('popups.magic-login-popup.please-enter-your-mobile');
    return Boolean(mobile);
  }

  /** Asks for the number by an alert, as phones do. `accept` takes it, and answers whether it will do. */
  promptNumber(value = '', accept = (mobile: string) => this.requestCode(mobile)) {
    return this.dialogs.alert('popups.magic-login-popup.please-enter-your-mobile', {
      id: promptId,
      header: 'homepage.magic-login',
      backdropDismiss: false,
      keepOnSignOut: true,
      inputs: [
        {
          name: 'mobile',
          type: 'tel',
          value,
          placeholder: 'popups.magic-login-confirmation.write-here',
          attributes: { autocomplete: 'tel' },
        },
      ],
      buttons: [
        { text: 'popups.magic-login-confirmation.cancel', role: 'cancel' },
        { text: 'OK', handler: ({ mobile }) => accept(mobile) },
      ],
    });
  }

  /** The first page shows its login button before the session has started. */
  private async retryVisitor() {
    const loaded = await this.dialogs.loadWithSpinner(import('../session/session'));
    if (loaded) this.injector.get(loaded.Session).retryVisitor();
  }

  private async runPendingAction(visitor: Visitor) {
    const { pendingAction } = this;
    if (!pendingAction || visitor === 'unknown') return;
    if (visitor !== 'no-record') await pendingAction.whenNothingOpen();
    if (pendingAction !== this.pendingAction) return;
    this.pendingAction = undefined;
    if (visitor === 'no-record') void this.dialogs.alertUnreachable();
    else pendingAction.run();
  }

  private async trackPopup(popup: Promise<unknown>) {
    this.problem.set('');
    this.openPopups++;
    await popup;
    this.openPopups--;
    // One popup gives way to the next.
    if (this.openPopups) return;
    this.sessionStorage.remove('codeSent');
    if (this.state.visitor() === 'guest') this.pendingAction = undefined;
  }

  private explainTestVersion() {
    void this.dialogs.toast('popups.magic-login-popup.you-are-in-a-test-version-of-the-app-you-cant-login');
    return false;
  }

  private typedNumber() {
    return this.state.now(state => state.auth.newCustomer?.mobile);
  }

  /** Groups that take bookings have popups of their own. */
  private popupOfGroup<P>(popups: { regular: P; reservation: P }) {
    return this.state.group()?.active_reservation_app ? popups.reservation : popups.regular;
  }
}
