import { Injectable, inject } from '@angular/core';
import { Router } from '@angular/router';
import { filter } from 'rxjs';
import { SessionStorage } from '../../core/data/local-storage';
import type { AnonymousEvent, LoginRequest, ScannedOrderEvent, SocketRequest } from '../../core/records/channel';
import type { PendingSignIn } from '../../core/records/customer';
import { ClearBranchLinkData } from '../../core/store/app';
import { SetFreshLogin, SetLoginState, SetNewCustomer } from '../../core/store/auth';
import { selectPlatform, selectVisitor } from '../../core/store/selectors';
import { injectState } from '../../core/store/state';
import { phoneModel } from '../../platform/device';
import { PhoneVerification } from '../../platform/phone-verification';
import { injectDialogs } from '../../ui/dialogs';
import { Channel } from '../channel/channel';
import { deletedUserPopup, scanLoginPopup } from '../popups';
import { Session } from '../session/session';
import { LoginPopupsService } from './login-popups';

const keyPrefix = 'popups.magic-login-popup';

/** Time for which a sent code is valid, in milliseconds. */
const codeLifetime = 5 * 60_000;

type Credentials = Omit<LoginRequest, 'type' | 'languageCode' | 'group' | 'auto_login'>;
type Event<Name> = Extract<AnonymousEvent, { event: Name }>;

/** Sends numbers and codes from the login popups (`newCustomer`) to the server, and starts the session. */
@Injectable({ providedIn: 'root' })
export class SignIn {
  private readonly state = injectState();
  private readonly dialogs = injectDialogs();
  private readonly router = inject(Router);
  private readonly channel = inject(Channel);
  private readonly session = inject(Session);
  private readonly loginPopups = inject(LoginPopupsService);
  private readonly verification = inject(PhoneVerification);
  private readonly sessionStorage = inject(SessionStorage);
  /** Emits when the server responds to a sign-in by a link or by a scanned order, also if it refuses. */
  readonly linkResponses = this.channel.events.anonymous.pipe(
    filter(event => (event.event === 'login_response' ? !!event.auto_login : event.event !== 'one_time_password')),
  );
  private closeSpinner?: () => void;
  /** Time at which the current request for a code was sent, in milliseconds; 0 if there is none. */
  private codeRequestedAt = 0;
  /** Mobile number that was last sent to the server together with a code. Responses for another number are ignored. */
  private codeMobile?: string;

  startListening() {
    this.state
      .watch(state => state.auth.newCustomer)
      .pipe(filter(Boolean))
      .subscribe(pendingSignIn => this.nextStep(pendingSignIn));
    // Hides the spinner once the customer of the new token is known, or when `limitWait()` stops waiting for the
    // customer.
    this.state
      .each(SetLoginState)
      .pipe(filter(loginState => loginState !== 'login_loading'))
      .subscribe(() => this.endLoading());
    this.state
      .watch(selectVisitor)
      .pipe(filter(visitor => visitor === 'customer' || visitor === 'unidentified'))
      .subscribe(() => {
        this.loginPopups.close();
        this.dialogs.close(scanLoginPopup.id);
      });

    const handlers: { [E in AnonymousEvent as E['event']]: (event: E) => void } = {
      one_time_password: event => this.handleCodeResponse(event),
      login: ({ qv_token }) => this.session.acceptToken(qv_token),
      login_response: event => this.handleLoginResponse(event),
      scanned_order_response: event => this.handleScannedOrder(event, false),
      scanned_order_already_customer: event => this.handleScannedOrder(event, true),
    };
    this.channel.events.anonymous.subscribe(event => {
      if (event.event !== 'one_time_password') this.state.dispatch(new ClearBranchLinkData());
      handlers[event.event]?.(event as never);
    });
    // The response to a request through a dead connection never arrives.
    this.channel.timedOut
      .pipe(filter(() => !!this.closeSpinner))
      .subscribe(() => this.showErrorToast('errorMessages.problem_reaching_server'));
    this.restoreCodePopup();
  }

  /**
   * Signs in by a link after the customer has confirmed that the number is theirs. Otherwise, a link from somebody else
   * could sign the customer in to the sender's account.
   */
  async confirmLogin({ mobile, password }: Pick<Credentials, 'mobile' | 'password'>): Promise<boolean> {
    const isConfirmed = await this.dialogs.open(scanLoginPopup, {
      scan_user: { mobile, isCustomer: true },
      isCustomer: true,
    });
    if (isConfirmed) this.loginWith({ mobile, password });
    // Forgets the link's data. Otherwise, opening the same link again would have no effect.
    else this.state.dispatch(new ClearBranchLinkData());
    return !!isConfirmed;
  }

  /** Signs in with the credentials of a link or a scanned order. */
  loginWith(credentials: Credentials, type: LoginRequest['type'] = 'login') {
    this.startLoading();
    void this.login({ type, ...credentials, auto_login: true });
  }

  private nextStep(pendingSignIn: PendingSignIn) {
    if (pendingSignIn.resend) this.reopenNumberPopup();
    else if (pendingSignIn.createOneTimePass) void this.requestCode(pendingSignIn);
    else if (pendingSignIn.password) this.submitCode(pendingSignIn);
  }

  /** Opens the popup for the number again, because browsers need another reCAPTCHA for each new code. */
  private reopenNumberPopup() {
    this.loginPopups.close();
    this.loginPopups.openNumberPopup({ resend: true });
  }

  private async requestCode(pendingSignIn: PendingSignIn) {
    const { mobile, email } = pendingSignIn;
    this.state.dispatch(new SetNewCustomer({ ...pendingSignIn, createOneTimePass: false, password: null }));
    // Requests only one code at a time, since a new code makes the former one invalid. After 30 seconds without a
    // response, the spinner closes and the customer can try again.
    if (Date.now() - this.codeRequestedAt < 30_000) return;
    this.startLoading();
    this.codeRequestedAt = Date.now();
    await this.send({
      type: 'create_one_time_password',
      gateway: 'sms',
      firebaseVerificationEnabled: true,
      hybridSmsVerificationEnabled: true,
      ...this.commonFields(),
      mobile,
      email,
      coupon_rule_id: '',
      platform: this.state.now(selectPlatform),
      device: await phoneModel(),
    });
  }

  private submitCode({ mobile, password, firebase_id_token }: PendingSignIn) {
    this.startLoading();
    this.codeMobile = mobile;
    void this.login({ type: 'login', mobile, password: password ?? '', firebase_id_token, auto_login: false });
    const pendingSignIn = this.state.now(state => state.auth.newCustomer);
    if (pendingSignIn) this.state.dispatch(new SetNewCustomer({ ...pendingSignIn, password: null }));
  }

  private login(request: Omit<LoginRequest, 'languageCode' | 'group'>) {
    return this.send({ ...request, ...this.commonFields() });
  }

  /** Sends a request through the guests' channel, and waits if the channel is still opening. */
  private async send(request: SocketRequest) {
    if ((await this.channel.send(request, 'anonymous')) || this.state.user()) return;
    // Forgets the link's data. Otherwise, opening the same link again would have no effect.
    this.state.dispatch(new ClearBranchLinkData());
    this.showErrorToast('errorMessages.no_internet_connection');
  }

  private async handleCodeResponse(event: Event<'one_time_password'>) {
    if (event.success && event.send_sms_gateway) await this.sendVerificationCode(event.mobile_firebase ?? '');
    else if (event.success) {
      this.verification.reset();
      this.openCodePopup();
    }
    if (event.comment_id === 'customer_deleted_account') {
      this.endLoading();
      const mobile = this.state.now(state => state.auth.newCustomer?.mobile);
      void this.dialogs.open(deletedUserPopup, { mobile, group: this.state.group()?.group });
    } else {
      const reason = this.dialogs.serverMessage(event);
      if (reason === 'success') return;
      // If the server gives no reason for its refusal, the number must be wrong, because nothing else was sent.
      this.showLoginError(reason === 'errorMessages.general_error' ? `${keyPrefix}.please-check-your-mobile` : reason);
    }
  }

  /** Lets the verification service send the code. Some phones confirm the number without a code. */
  private async sendVerificationCode(mobile: string) {
    try {
      const idToken = await this.verification.sendCode(mobile);
      const pendingSignIn = this.state.now(state => state.auth.newCustomer);
      if (idToken && pendingSignIn) this.submitCode({ ...pendingSignIn, firebase_id_token: idToken });
      else this.openCodePopup();
    } catch (error) {
      // Helps developers to find wrong settings, which the message for the customer doesn't mention.
      console.error(error);
      const reason = (error as Error).message;
      if (reason !== 'errorMessages.too_many_requests_please_try_again_later') return this.showLoginError(reason);
      this.loginPopups.close();
      this.showErrorToast(reason);
    }
  }

  private openCodePopup() {
    this.endLoading();
    this.loginPopups.close();
    const pendingSignIn = this.state.now(state => state.auth.newCustomer);
    if (!pendingSignIn) return;
    this.loginPopups.openCodePopup(pendingSignIn);
    const { mobile } = pendingSignIn;
    if (this.verification.isCodePending) this.sessionStorage.remove('codeSent');
    else this.sessionStorage.write('codeSent', { mobile, until: Date.now() + codeLifetime });
  }

  /**
   * Opens the popup for the code again after a reload. Phones may reload the page while the customer looks up the code
   * in their messages.
   */
  private restoreCodePopup() {
    const sentCode = this.sessionStorage.read('codeSent');
    if (!sentCode) return;
    const isStillNeeded = () => this.state.visitor() === 'guest' && Date.now() < sentCode.until;
    this.loginPopups.openCodePopup({ mobile: sentCode.mobile, gateway: 'sms' }, { whenIdle: isStillNeeded });
  }

  private handleLoginResponse({ validPassword, auto_login, qv_token }: Event<'login_response'>) {
    const mobile = this.state.now(state => state.auth.newCustomer?.mobile);
    // Ignores the response to a typed code if the customer has entered another number since.
    if (!auto_login && mobile !== this.codeMobile) return;
    if (!validPassword) {
      // Each link is valid only once.
      if (auto_login) this.showErrorToast('errorMessages.link-expired');
      else this.showLoginError('popups.magic-login-confirmation.wrong-code');
      return;
    }
    // Don't replace a customer who has signed in another way meanwhile.
    if (auto_login && this.state.now(state => state.auth.qv_token)) return this.endLoading();
    this.loginPopups.close();
    const showsGreeting = /homepage|loyalty-home/.test(this.router.url);
    if (qv_token && !auto_login && showsGreeting) this.state.dispatch(new SetFreshLogin(true));
    this.session.acceptToken(qv_token, auto_login ? undefined : mobile);
  }

  private async handleScannedOrder(event: ScannedOrderEvent, isCustomer: boolean) {
    this.endLoading();
    const { success, address, mobile, password, store_id, data_id } = event;
    if (!success) return;
    const { scan_login_promo_text: loginText, scan_login_promo_text_register: registerText } = this.state.group() ?? {};
    const scan_title = event.coupon_rule_promo_message || (!isCustomer && registerText) || loginText;
    const scan_user = { ...address, mobile, isCustomer };
    if (!(await this.dialogs.open(scanLoginPopup, { scan_user, scan_title, isCustomer }))) return;
    this.loginWith(address ? { mobile, password, store_id, data_id, address: null } : { mobile, password });
  }

  private commonFields() {
    return { languageCode: this.state.language(), group: this.state.group()?.group ?? '' };
  }

  private startLoading() {
    this.endLoading();
    this.closeSpinner = this.dialogs.showSpinner();
  }

  private endLoading() {
    this.codeRequestedAt = 0;
    this.closeSpinner?.();
    this.closeSpinner = undefined;
  }

  private showLoginError(reason: string) {
    this.endLoading();
    this.loginPopups.showError(reason);
  }

  private showErrorToast(reason: string) {
    this.endLoading();
    void this.dialogs.toast(reason);
  }
}
