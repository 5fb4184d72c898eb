import { Injectable, Injector, inject, signal } from '@angular/core';
import { NavigationStart, Router } from '@angular/router';
import { filter, merge } from 'rxjs';
import { SessionStorage } from '../../core/data/local-storage';
import type { PendingSignIn } from '../../core/records/customer';
import { ClearQvToken, EndVisit, SetLoginState, SetNewCustomer } from '../../core/store/auth';
import { type Visitor, selectPlatform, selectVisitor } from '../../core/store/selectors';
import { injectState } from '../../core/store/state';
import { type Dialogs, type PopupOptions, injectDialogs, preloadPopup } from '../../ui/dialogs';
import { AnalyticsService } from '../analytics/analytics';
import { mobileNumberPopups, oneTimeCodePopups } from '../popups';

/** Id of the alert in which the phone apps ask for the mobile number. */
const promptId = 'mobile-prompt';

/** Replaces Arabic and Persian digits, which some keyboards type, by 0 to 9. */
export const withLatinDigits = (text: string) =>
  text.replace(/[\u0660-\u0669\u06f0-\u06f9]/g, digit => `${digit.charCodeAt(0) % 16}`);

/** Removes everything but digits and `+`: numbers copied from contacts can contain hyphens and invisible characters. */
export const cleanNumber = (typedText: string) => withLatinDigits(typedText).replace(/[^\d+]/g, '');

/** Opens the popups to sign in. They only set `newCustomer` in the state; `SignIn` sends it to the server. */
@Injectable({ providedIn: 'root' })
export class LoginPopupsService {
  private readonly state = injectState();
  private readonly dialogs = injectDialogs();
  private readonly analytics = inject(AnalyticsService);
  private readonly injector = inject(Injector);
  private readonly sessionStorage = inject(SessionStorage);
  /**
   * Error in the typed number or code, as translation key or text. Shown below the field until the customer changes the
   * field.
   */
  readonly problem = signal('');
  private openPopupCount = 0;

  /**
   * Action that a guest wants to do once signed in. Cancelled if they close the popups, leave the page or sign in for
   * another reason.
   */
  private pendingAction?: { run: () => void; whenNothingOpen: Dialogs['whenNothingOpen'] };

  constructor() {
    const navigationStart = inject(Router).events.pipe(filter(event => event instanceof NavigationStart));
    navigationStart.subscribe(() => this.close());
    merge(navigationStart, this.state.each(EndVisit)).subscribe(() => (this.pendingAction = undefined));
    this.state.watch(selectVisitor).subscribe(visitor => void this.runPendingAction(visitor));
  }

  /**
   * Runs `action` immediately for a signed-in customer. Guests have to sign in first. For them, `action` runs once
   * nothing is open above the page or popup to which `dialogs` belongs.
   */
  requireLogin(action: () => unknown, { reason, dialogs = this.dialogs }: { reason?: string; dialogs?: Dialogs } = {}) {
    const visitor = this.state.visitor();
    if (visitor === 'customer') return void action();
    if (visitor === 'unidentified') void this.retryVisitor();
    if (visitor === 'guest') {
      if (reason) void dialogs.toast(reason);
      this.openLogin();
    }
    this.pendingAction = {
      run: () => this.requireLogin(action, { reason, dialogs }),
      whenNothingOpen: dialogs.whenNothingOpen,
    };
  }

  /** Opens the sign-in. If `mobile` is given, requests a code for this number without asking for it. */
  openLogin(mobile?: string) {
    this.pendingAction = undefined;
    // Cancels the sign-in to a table's account if its response hasn't arrived yet. Otherwise, a late response would
    // replace the guest's own sign-in. `ClearQvToken` starts a new session, so that `Tables` ignores the response.
    const hasToken = this.state.now(({ auth }) => !!auth.qv_token);
    if (this.state.visitor() === 'unidentified' && !hasToken)
      this.state.dispatch(new SetLoginState('no_login'), new ClearQvToken());
    this.analytics.report('login_button');
    const group = this.state.group();
    if (group?.active_reservation_app) return this.openNumberPopup();
    if (this.state.now(selectPlatform) === 'browser') return this.openNumberPopup({ auto_fill_mobile: mobile });
    this.dialogs.close(promptId);
    if (!group?.firebaseVerificationEnabled) return void this.explainTestVersion();
    // `mobile` is given right after a sign-out. The guests' channel usually needs a second to open again.
    if (mobile) return void setTimeout(() => this.requestCode(mobile), 1000);
    void this.promptNumber(this.typedNumber()).then(({ role }) => {
      if (role === 'cancel') this.pendingAction = undefined;
    });
  }

  /** Asks for the mobile number in a popup. For browsers, the popup includes a reCAPTCHA. */
  openNumberPopup(inputs: { auto_fill_mobile?: string; resend?: boolean } = {}) {
    const customerMobile = this.typedNumber();
    void this.trackPopup(this.dialogs.open(this.popupOfGroup(mobileNumberPopups), { customerMobile, ...inputs }));
    // Loads the next popup while the customer types the number.
    preloadPopup(this.popupOfGroup(oneTimeCodePopups));
  }

  /**
   * Lets the customer correct the number after a code was sent. In phone apps, the number is typed in an alert above
   * the popup for the code.
   */
  correctNumber() {
    if (this.state.now(selectPlatform) !== 'browser') return void this.promptNumber(this.typedNumber());
    this.openNumberPopup();
    this.dialogs.close(oneTimeCodePopups.regular.id);
  }

  openCodePopup(pendingSignIn: PendingSignIn, options?: PopupOptions) {
    void this.trackPopup(this.dialogs.open(this.popupOfGroup(oneTimeCodePopups), { pendingSignIn }, options));
  }

  close() {
    [mobileNumberPopups.regular.id, oneTimeCodePopups.regular.id, promptId].forEach(this.dialogs.close);
  }

  /** Shows the error below the field if a login popup is open, otherwise as a toast. */
  showError(reason: string) {
    if (this.openPopupCount) this.problem.set(reason);
    else void this.dialogs.toast(reason);
  }

  /** Requests a code for the typed number. Returns false if no code can be sent. */
  requestCode(typedMobile: string) {
    if (!this.state.group()?.firebaseVerificationEnabled) return this.explainTestVersion();
    this.analytics.report('submit_mobile_button', { mobile: typedMobile });
    const mobile = cleanNumber(typedMobile);
    if (mobile) this.state.dispatch(new SetNewCustomer({ gateway: 'sms', mobile, createOneTimePass: true }));
    else void this.dialogs.toast('popups.magic-login-popup.please-enter-your-mobile');
    return Boolean(mobile);
  }

  /** Asks for the mobile number in an alert. The alert stays open if `submit` returns false. */
  promptNumber(value = '', submit = (mobile: string) => this.requestCode(mobile)) {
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
        { text: 'OK', handler: ({ mobile }) => submit(mobile) },
      ],
    });
  }

  /** Loads `Session` on demand: the home page shows its login button before the session has started. */
  private async retryVisitor() {
    const sessionModule = await this.dialogs.loadWithSpinner(import('../session/session'));
    if (sessionModule) void this.injector.get(sessionModule.Session).retryVisitor();
  }

  private async runPendingAction(visitor: Visitor) {
    const { pendingAction } = this;
    if (!pendingAction || visitor === 'unknown') return;
    if (visitor !== 'unidentified') await pendingAction.whenNothingOpen();
    if (pendingAction !== this.pendingAction) return;
    this.pendingAction = undefined;
    if (visitor === 'unidentified') void this.dialogs.alertUnreachable();
    else pendingAction.run();
  }

  private async trackPopup(popup: Promise<unknown>) {
    this.problem.set('');
    this.openPopupCount++;
    await popup;
    this.openPopupCount--;
    // The sign-in continues if the popup for the code has replaced the popup for the number.
    if (this.openPopupCount) return;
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

  /** Returns the popup in the design of this group, since booking apps have their own. */
  private popupOfGroup<P>(popups: { regular: P; reservation: P }) {
    return this.state.group()?.active_reservation_app ? popups.reservation : popups.regular;
  }
}
