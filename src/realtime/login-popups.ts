import { Injectable, inject, signal } from '@angular/core';
import { NavigationStart, Router } from '@angular/router';
import { filter } from 'rxjs';
import type { NewCustomer } from '../core/records/customer';
import type { GroupApp } from '../core/records/group';
import { SetNewCustomer } from '../core/store/auth';
import { selectPlatform } from '../core/store/selectors';
import { injectState } from '../core/store/state';
import { injectDialogs } from '../ui/dialogs';
import { AnalyticsService } from './analytics';
import { mobileNumber, oneTimeCode } from './popups';

/** Kind of the phone's own prompt for the number. */
const prompt = 'mobile-prompt';

/** Asks guests to sign in. What opens here only writes `newCustomer`; talking to the server is left to `SignIn`. */
@Injectable({ providedIn: 'root' })
export class LoginPopupsService {
  private readonly state = injectState();
  private readonly dialogs = injectDialogs();
  private readonly analytics = inject(AnalyticsService);
  /** Why the number or the code that was sent last will not do. It stands beside the field until that is changed. */
  readonly problem = signal('');
  private asking = 0;

  /** What a guest was about to do. Whoever goes elsewhere, closes the popups or signs in for something else gives it up. */
  private wish?: () => unknown;

  constructor() {
    inject(Router)
      .events.pipe(filter(event => event instanceof NavigationStart))
      .subscribe(() => {
        this.wish = undefined;
        this.close();
      });
    this.state
      .watch(({ auth }) => auth.user?.customer_id)
      .pipe(filter(Boolean))
      .subscribe(() => this.wish?.());
  }

  /** What every login button does. A number that is known already is sent its code at once. `wish` is gone on with then. */
  askLogin(mobile: string | null = null, wish?: () => unknown) {
    this.wish = wish;
    this.analytics.vlAnalyticsMessage('login_button');
    const group = this.state.group();
    if (group?.active_reservation_app) return this.presentFirebaseModalLogin();
    if (this.state.now(selectPlatform) === 'browser') return this.presentFirebaseModalLogin(null, null, mobile);
    this.closeMobileMagicLoginAlert();
    return this.presentMobileMagicLoginAlert(
      this.state.now(state => state.auth.newCustomer),
      group,
      mobile,
    );
  }

  /** With `resend`, a new code is asked for the customer's number. */
  presentFirebaseModalLogin(
    resend: string | boolean | null = null,
    customerMobile: string | null = null,
    auto_fill_mobile: string | null = null,
  ) {
    const look = { resend: Boolean(resend), customerMobile, auto_fill_mobile };
    void this.ask(this.dialogs.open(this.ofGroup(mobileNumber), look));
  }

  askCode(newCustomer: NewCustomer) {
    void this.ask(this.dialogs.open(this.ofGroup(oneTimeCode), { newCustomer }));
  }

  presentMobileMagicLoginAlert(newCustomer: NewCustomer | null, group: GroupApp | null, mobile: string | null) {
    if (!group?.firebaseVerificationEnabled) return this.refuse();
    if (group.active_reservation_app) return this.presentFirebaseModalLogin(null, newCustomer?.mobile);
    // The number may come out of a session that is just being ended.
    if (mobile) return void setTimeout(() => this.requestCode(mobile), 1000);
    void this.askMobile(newCustomer?.mobile).then(({ role }) => {
      if (role === 'cancel') this.wish = undefined;
    });
  }

  closeFirebaseModalLogin() {
    this.dialogs.close(mobileNumber.regular.kind);
  }

  closeConfirmationLoginModal() {
    this.dialogs.close(oneTimeCode.regular.kind);
  }

  closeMobileMagicLoginAlert() {
    this.dialogs.close(prompt);
  }

  /** Whichever of them is open. */
  close() {
    this.closeFirebaseModalLogin();
    this.closeConfirmationLoginModal();
    this.closeMobileMagicLoginAlert();
  }

  /** What was typed stays, to be corrected. */
  explain(reason: string) {
    if (this.asking) this.problem.set(reason);
    else void this.dialogs.toast(reason);
  }

  /** Answers whether there was a number to send a code to. */
  requestCode(typed: string) {
    if (!this.state.group()?.firebaseVerificationEnabled) return this.refuse();
    this.analytics.vlAnalyticsMessage('submit_mobile_button', { mobile: typed });
    const mobile = typed.replace(/\s/g, '');
    if (mobile) this.state.dispatch(new SetNewCustomer({ gateway: 'sms', mobile, createOneTimePass: true }));
    else void this.dialogs.toast('popups.magic-login-popup.please-enter-your-mobile');
    return Boolean(mobile);
  }

  /** Asks for the number. `accept` takes it, and answers whether it will do. */
  askMobile(value = '', accept = (mobile: string) => this.requestCode(mobile)) {
    return this.dialogs.alert('popups.magic-login-popup.please-enter-your-mobile', {
      kind: prompt,
      header: 'homepage.magic-login',
      backdropDismiss: false,
      forAnybody: true,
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

  private async ask(popup: Promise<unknown>) {
    this.problem.set('');
    this.asking++;
    await popup;
    this.asking--;
    // One popup gives way to the next.
    if (!this.asking && this.state.visitor() === 'guest') this.wish = undefined;
  }

  private refuse() {
    void this.dialogs.toast('popups.magic-login-popup.you-are-in-a-test-version-of-the-app-you-cant-login');
    return false;
  }

  /** Groups that take bookings have popups of their own. */
  private ofGroup<P>(popups: { regular: P; reservation: P }) {
    return this.state.group()?.active_reservation_app ? popups.reservation : popups.regular;
  }
}
