import { Injectable, inject } from '@angular/core';
import { Router } from '@angular/router';
import { differenceWith, isEqual } from 'es-toolkit';
import { debounceTime, filter, merge, throttleTime } from 'rxjs';
import { DataStorageService } from '../../core/data/data-storage';
import { LocalStorage, SessionStorage } from '../../core/data/local-storage';
import { RequestError } from '../../core/data/request';
import type { CustomerInfoResponse } from '../../core/data/responses';
import type { LoyaltyProduct } from '../../core/records/loyalty';
import { ClearBranchLinkData } from '../../core/store/app';
import { LoginState, SetLoginLoading, SetLoginState, SetQvToken } from '../../core/store/auth';
import {
  RemoveUserLoyaltyProductFromSocket,
  SetActiveDrawsNumber,
  SetUserLoyaltyProducts,
  SetUserRanking,
} from '../../core/store/loyalty';
import type { Visitor } from '../../core/store/selectors';
import { forgetCustomer } from '../../core/store/sign-out';
import { injectState } from '../../core/store/state';
import { PhoneVerification } from '../../platform/phone-verification';
import { injectDialogs } from '../../ui/dialogs';
import { AnalyticsService } from '../analytics/analytics';
import { Channel } from '../channel/channel';
import { CustomerRecord } from '../record/customer-record';
import { RetryingRequest } from './until-answered';

/**
 * Who is signed in, from a token to the end of the session. Every token in the state brings its customer.
 *
 * The session is the device's: signing in or out in one window does so in all of them. Only the token of a table's own
 * customer is known to its window alone, which finds it again after a reload: phones let go of what isn't on show.
 */
@Injectable({ providedIn: 'root' })
export class Session {
  private readonly state = injectState();
  private readonly data = inject(DataStorageService);
  private readonly localStorage = inject(LocalStorage);
  private readonly sessionStorage = inject(SessionStorage);
  private readonly dialogs = injectDialogs();
  private readonly router = inject(Router);
  private readonly analytics = inject(AnalyticsService);
  private readonly verification = inject(PhoneVerification);
  private readonly channel = inject(Channel);
  private readonly record = inject(CustomerRecord);
  /** Whose the token is. */
  private readonly customerRequest = new RetryingRequest(isLatest => this.fetchCustomer(isLatest));
  /** When the server was last asked for the customer, in milliseconds. */
  private requestedAt = 0;
  /** The device keeps the token, so the session ends when it is no longer there. */
  private isTokenStored = false;

  startListening() {
    this.resumeSession();
    this.state
      .watch(state => state.auth.qv_token)
      .pipe(filter(Boolean))
      .subscribe(() => this.renewCustomer());
    this.state
      .watch(state => state.auth.logoutFlagTimestamp)
      .pipe(filter(Boolean))
      .subscribe(flag => this.signOut({ keepDelivery: flag.startsWith('do_not_navigate') }));

    this.channel.alive.subscribe(() => this.customerRequest.retryNow());
    merge(
      this.channel.refused.pipe(throttleTime(60_000)),
      // Requests are often refused together, the one for the customer among them.
      this.data.tokenRefused.pipe(debounceTime(100)),
    ).subscribe(() => this.loadCustomer());

    this.localStorage
      .removals('qv_token')
      .pipe(filter(() => this.isTokenStored))
      .subscribe(() => this.clearCustomer());
    // A sign-in, that is; renewed tokens are no news to a window in which nobody is signed in.
    this.localStorage
      .arrivals('qv_token')
      .pipe(filter(() => !this.token()))
      .subscribe(() => this.resumeSession());
  }

  /**
   * Takes the token of a sign-in, by a code for this number if there was one. As long as nobody can tell whose the former
   * token is, it may be another customer's: unless it came with the same number, all that was theirs is cleared first.
   */
  acceptToken(token: string | undefined, mobile?: string) {
    if (!token || token === 'null') return;
    if (this.token() && (!mobile || mobile !== this.localStorage.read('tokenMobile'))) {
      this.clearDevice();
      this.clearState(false, 'login_loading');
    }
    // Other windows see the former customer leave first, and don't take one for the next.
    this.localStorage.remove('qv_token');
    this.state.dispatch(new SetLoginState('login_loading'), new SetQvToken(token));
    this.saveToken(token);
    this.localStorage.write('tokenMobile', mobile ?? '');
  }

  /** Another window may have signed out while the new token was on its way, or changed the one that it was got for. */
  renewToken(token: string) {
    if (!this.token()) return;
    if (this.isTokenStored && !this.localStorage.read('qv_token')) return this.clearCustomer();
    if (this.useNewerToken(this.token())) return;
    this.state.dispatch(new SetQvToken(token));
    this.saveToken(token);
  }

  /** Ends the session. With `keepDelivery` the customer still gets the order where they wanted it. */
  signOut({ keepDelivery = false } = {}) {
    this.state.dispatch(new ClearBranchLinkData());
    this.endSession(keepDelivery);
  }

  /** Ends the session once the customer has agreed. */
  async askSignOut() {
    const [header, message] = this.state.user()?.only_dinein
      ? ['popups.logout-alert-popup.new-order', 'popups.logout-alert-popup.do-you-want-to-start-a-new-order-from-start']
      : ['popups.logout-alert-popup.exit', 'popups.logout-alert-popup.do-you-want-to-logout'];
    const buttons = { no: 'popups.logout-alert-popup.cancel', yes: 'popups.logout-alert-popup.yes' };
    if (!(await this.dialogs.confirm(message, { header, ...buttons }))) return;
    this.analytics.report('logged_out');
    this.signOut();
    void this.router.navigateByUrl('/homepage', { replaceUrl: true });
  }

  /** Asks the server for the customer, until it has told. */
  async loadCustomer() {
    if (this.token()) await this.customerRequest.start();
  }

  /** The same unless it was done just now, in milliseconds. A token without a customer always needs one. */
  renewCustomer(minAge = 5000) {
    if (!this.state.user() || Date.now() - this.requestedAt >= minAge) void this.loadCustomer();
  }

  /** Who is there, for a customer who wants to go on. Without a record the server is asked at once, and the page waits once more. */
  retryVisitor(): Promise<Visitor> {
    if (this.state.visitor() === 'no-record') {
      this.state.dispatch(new SetLoginState('login_loading'));
      void this.loadCustomer();
    }
    return this.state.visitorReady();
  }

  /** True when there is no need to ask again. */
  private async fetchCustomer(isLatest: () => boolean): Promise<boolean> {
    const token = this.token()!;
    this.requestedAt = Date.now();
    const { active_loyalty_app, contestSystemEnabled, migrating_points_from_group } = this.state.group() ?? {};
    const parts = { active_loyalty_app, customerDraws: contestSystemEnabled, migrating_points_from_group };
    const takeRecord = this.record.beginUpdate();
    const stamps = this.state.now(({ loyaltySystem }) => loyaltySystem.userLoyaltyProducts) ?? [];
    try {
      const response = await this.data.getCustomerData(parts);
      if (!isLatest()) return true;
      const knownId = this.state.user()?.customer_id;
      if (response.success && knownId && response.user?.customer_id && knownId !== response.user.customer_id) {
        // While this window slept, somebody else has signed in on the device.
        this.clearCustomer();
        this.resumeSession();
        return true;
      }
      if (response.success && response.user?.customer_id) {
        this.setCustomer(response, takeRecord, stamps);
        return true;
      }
      // The token may well be good, so it stays. A customer who waits for their record hears of a refusal, once.
      const showsError = !response.success && !knownId && !this.customerRequest.failures;
      if (showsError) void this.dialogs.toast(this.dialogs.errorText(response));
    } catch (error) {
      if (!isLatest()) return true;
      if (error instanceof RequestError && error.unauthorized) {
        this.handleRefusedToken(token);
        return true;
      }
    }
    this.stopWaiting();
    return false;
  }

  /** The page stops waiting for the customer record; the server goes on being asked. */
  private stopWaiting() {
    if (this.state.visitor() === 'unknown') this.setLoginState('login_completed');
  }

  /** The session of the last visit, or of another window, goes on. */
  private resumeSession() {
    const saved = this.localStorage.read('qv_token');
    const token = this.token() ?? saved ?? this.sessionStorage.read('tableAccount')?.token;
    this.isTokenStored = Boolean(token) && token === saved;
    if (this.state.user()) return this.setLoginState('login_completed');
    if (!token) return this.setLoginState('no_login');
    // A page that has waited in vain for the session to start doesn't wait once more.
    if (this.state.visitor() !== 'no-record') this.state.dispatch(new SetLoginState('login_loading'));
    this.state.dispatch(new SetQvToken(token));
  }

  private setCustomer(
    { user, loyaltyapp, activeDrawsNumber }: CustomerInfoResponse,
    takeRecord: ReturnType<CustomerRecord['beginUpdate']>,
    stamps: LoyaltyProduct[],
  ) {
    takeRecord(user);
    this.setLoginState('login_completed');
    this.state.dispatch(new SetActiveDrawsNumber(activeDrawsNumber ?? null));
    if (user.only_dinein) this.saveToken(this.token()!);
    if (!loyaltyapp) return;
    const { products = [], total_products, rank } = loyaltyapp;
    // What has become a coupon while the channel was down would fill the card for ever.
    const removals = differenceWith(stamps, products, isEqual).map(
      stamp => new RemoveUserLoyaltyProductFromSocket(stamp),
    );
    this.state.dispatch(...removals, new SetUserLoyaltyProducts(products));
    if (total_products && rank) this.state.dispatch(new SetUserRanking({ total_products, rank }));
  }

  private handleRefusedToken(token: string) {
    if (this.useNewerToken(token)) return;
    const wasKnown = this.state.visitor() !== 'unknown';
    this.endSession();
    if (wasKnown) void this.dialogs.toast('errorMessages.session-ended');
  }

  /** Goes on with the token that has taken the place of this one, here or in another window; it may be the next customer's. */
  private useNewerToken(former: string | null): boolean {
    const newest = (this.isTokenStored && this.localStorage.read('qv_token')) || this.token();
    if (!newest || newest === former) return false;
    this.state.dispatch(new SetQvToken(newest));
    void this.loadCustomer();
    return true;
  }

  /** What this device keeps for the customer goes, too. */
  private endSession(keepDelivery = false) {
    const isTableAccount = this.state.user()?.only_dinein;
    this.clearDevice(keepDelivery);
    this.clearCustomer(keepDelivery);
    // A guest whose table's account has ended begins anew.
    if (isTableAccount && !keepDelivery) void this.router.navigateByUrl('/homepage', { replaceUrl: true });
  }

  private clearCustomer(keepDelivery = false) {
    this.clearState(keepDelivery);
    this.setLoginState('no_login');
    this.verification.signOut().catch(() => undefined);
  }

  private clearDevice(keepDelivery = false) {
    if (!keepDelivery) this.localStorage.forget('order');
    // A table's own customer may sit beside a window in which somebody else is signed in.
    if (this.isTokenStored || !this.localStorage.read('qv_token')) this.localStorage.forget('account');
  }

  /** The channel needs no word: it follows the token in the state. */
  private clearState(keepDelivery: boolean, next?: LoginState) {
    this.customerRequest.cancel();
    this.isTokenStored = false;
    this.sessionStorage.remove('tableAccount');
    this.state.dispatch(...forgetCustomer(keepDelivery, next));
  }

  private setLoginState(state: LoginState) {
    this.state.dispatch(new SetLoginState(state), new SetLoginLoading('not-loading'));
  }

  private token() {
    return this.state.now(state => state.auth.qv_token);
  }

  /** That of a table's own customer never stays on the device. A browser that refuses cookies keeps nothing. */
  private saveToken(token: string) {
    if (!this.state.user()?.only_dinein) this.localStorage.write('qv_token', token);
    else {
      this.sessionStorage.patch('tableAccount', { token });
      if (this.localStorage.read('qv_token') === token) this.localStorage.remove('qv_token');
    }
    this.isTokenStored = this.localStorage.read('qv_token') === token;
  }
}
