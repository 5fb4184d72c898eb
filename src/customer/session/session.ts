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
import { RetryingRequest } from './retrying-request';

/**
 * Signs customers in and out, and loads the customer's record for every new token.
 *
 * All windows share the session, since the token is in localStorage. The token of a table's account is an exception: it
 * is in the window's sessionStorage, which survives a reload.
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
  /** Request for the customer's record, repeated until the server responds. */
  private readonly customerRequest = new RetryingRequest(isLatest => this.fetchCustomer(isLatest));
  /** Time of the last request for the customer, in milliseconds. */
  private requestedAt = 0;
  /** True while the token is in localStorage. If another window removes the token there, the session ends. */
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
      // Waits a moment, because several requests are often refused at once. If the request for the customer is among
      // them, the session has ended by then, and nothing is loaded.
      this.data.tokenRefused.pipe(debounceTime(100)),
    ).subscribe(() => this.loadCustomer());

    this.localStorage
      .removals('qv_token')
      .pipe(filter(() => this.isTokenStored))
      .subscribe(() => this.clearCustomer());
    // Continues a session that another window has started. `additions()` doesn't emit if a token is only renewed.
    this.localStorage
      .additions('qv_token')
      .pipe(filter(() => !this.token()))
      .subscribe(() => this.resumeSession());
    // Another customer may have signed in while this page was in the browser's back/forward cache. The token then seems
    // to be renewed, and only the mobile number shows the difference.
    this.localStorage
      .changes('tokenMobile')
      .pipe(filter(() => this.isTokenStored && this.token() !== this.localStorage.read('qv_token')))
      .subscribe(() => {
        this.clearCustomer();
        this.resumeSession();
      });
  }

  /**
   * Starts a session. `mobile` is the number that was confirmed with a code, if there was one.
   *
   * Clears the data of the former customer, unless the number is the same. Only the numbers can be compared, since the
   * former customer may not be identified yet.
   */
  acceptToken(token: string | undefined, mobile?: string) {
    if (!token || token === 'null') return;
    if (this.token() && (!mobile || mobile !== this.localStorage.read('tokenMobile'))) {
      this.clearLocalStorage();
      this.clearState(false, 'login_loading');
    }
    // Removes the former token first, so that other windows notice the sign-out of the former customer.
    this.localStorage.remove('qv_token');
    this.state.dispatch(new SetLoginState('login_loading'), new SetQvToken(token));
    this.saveToken(token);
    this.localStorage.write('tokenMobile', mobile ?? '');
  }

  /** Replaces the token, unless another window has signed out or changed the token meanwhile. */
  renewToken(token: string) {
    if (!this.token()) return;
    if (this.isTokenStored && !this.localStorage.read('qv_token')) return this.clearCustomer();
    if (this.useNewerToken(this.token())) return;
    this.state.dispatch(new SetQvToken(token));
    this.saveToken(token);
  }

  /** Ends the session. With `keepDelivery`, the order type and address stay selected. */
  signOut({ keepDelivery = false } = {}) {
    this.state.dispatch(new ClearBranchLinkData());
    this.endSession(keepDelivery);
  }

  async confirmSignOut() {
    const [header, message] = this.state.user()?.only_dinein
      ? ['popups.logout-alert-popup.new-order', 'popups.logout-alert-popup.do-you-want-to-start-a-new-order-from-start']
      : ['popups.logout-alert-popup.exit', 'popups.logout-alert-popup.do-you-want-to-logout'];
    const buttons = { no: 'popups.logout-alert-popup.cancel', yes: 'popups.logout-alert-popup.yes' };
    if (!(await this.dialogs.confirm(message, { header, ...buttons }))) return;
    this.analytics.report('logged_out');
    this.signOut();
    void this.router.navigateByUrl('/homepage', { replaceUrl: true });
  }

  /** Loads the customer's record, and retries until the server responds. */
  async loadCustomer() {
    if (this.token()) await this.customerRequest.start();
  }

  /** Loads the customer's record if it is missing, or if it was last requested at least `minAge` milliseconds ago. */
  renewCustomer(minAge = 5000) {
    if (!this.state.user() || Date.now() - this.requestedAt >= minAge) void this.loadCustomer();
  }

  /**
   * Resolves with the visitor, for actions that need a customer. If the customer's record is missing, requests it again
   * first.
   */
  retryVisitor(): Promise<Visitor> {
    if (this.state.visitor() === 'unidentified') {
      this.state.dispatch(new SetLoginState('login_loading'));
      void this.loadCustomer();
    }
    return this.state.visitorReady();
  }

  /** Requests the customer's record. Resolves with false if the request has to be repeated. */
  private async fetchCustomer(isLatest: () => boolean): Promise<boolean> {
    const token = this.token()!;
    this.requestedAt = Date.now();
    const { active_loyalty_app, contestSystemEnabled, migrating_points_from_group } = this.state.group() ?? {};
    const requestOptions = { active_loyalty_app, customerDraws: contestSystemEnabled, migrating_points_from_group };
    const updateRecord = this.record.beginUpdate();
    const stamps = this.state.now(({ loyaltySystem }) => loyaltySystem.userLoyaltyProducts) ?? [];
    try {
      const response = await this.data.getCustomerData(requestOptions);
      if (!isLatest()) return true;
      const currentCustomerId = this.state.user()?.customer_id;
      if (
        response.success &&
        currentCustomerId &&
        response.user?.customer_id &&
        currentCustomerId !== response.user.customer_id
      ) {
        // Another customer has signed in on this device while the window was inactive.
        this.clearCustomer();
        this.resumeSession();
        return true;
      }
      if (response.success && response.user?.customer_id) {
        this.setCustomer(response, updateRecord, stamps);
        return true;
      }
      // Keeps the token, because it may still be valid. Shows the error only after the first attempt, and only if no
      // record is loaded yet.
      const showsError = !response.success && !currentCustomerId && !this.customerRequest.failureCount;
      if (showsError) void this.dialogs.toast(this.dialogs.serverMessage(response));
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

  /** Lets pages open without the customer's record, which is still being requested. */
  private stopWaiting() {
    if (this.state.visitor() === 'unknown') this.setLoginState('login_completed');
  }

  /** Continues the session of the last visit or of another window. */
  private resumeSession() {
    const savedToken = this.localStorage.read('qv_token');
    const token = this.token() ?? savedToken ?? this.sessionStorage.read('tableAccount')?.token;
    this.isTokenStored = Boolean(token) && token === savedToken;
    if (this.state.user()) return this.setLoginState('login_completed');
    if (!token) return this.setLoginState('no_login');
    // If the visitor is `unidentified`, the page has already opened without the session, and must not wait again.
    if (this.state.visitor() !== 'unidentified') this.state.dispatch(new SetLoginState('login_loading'));
    this.state.dispatch(new SetQvToken(token));
  }

  private setCustomer(
    // Customers without stamps may have no `loyaltyapp`. Their stamp cards are empty.
    { user, loyaltyapp = {}, activeDrawsNumber }: CustomerInfoResponse,
    updateRecord: ReturnType<CustomerRecord['beginUpdate']>,
    stamps: LoyaltyProduct[],
  ) {
    updateRecord(user);
    this.setLoginState('login_completed');
    this.state.dispatch(new SetActiveDrawsNumber(activeDrawsNumber ?? null));
    if (user.only_dinein) this.saveToken(this.token()!);
    const { products = [], total_products, rank } = loyaltyapp;
    // Remove stamps that became a coupon while the channel was closed. They would stay on the card otherwise.
    const removals = differenceWith(stamps, products, isEqual).map(
      stamp => new RemoveUserLoyaltyProductFromSocket(stamp),
    );
    this.state.dispatch(...removals, new SetUserLoyaltyProducts(products));
    if (total_products && rank) this.state.dispatch(new SetUserRanking({ total_products, rank }));
  }

  private handleRefusedToken(token: string) {
    if (this.useNewerToken(token)) return;
    const hadLoginState = this.state.visitor() !== 'unknown';
    this.endSession();
    if (hadLoginState) void this.dialogs.toast('errorMessages.session-ended');
  }

  /**
   * Continues with the newest token if it differs from `formerToken`; otherwise returns false. Another window may have
   * renewed the token, or another customer may have signed in there.
   */
  private useNewerToken(formerToken: string | null): boolean {
    const newestToken = (this.isTokenStored && this.localStorage.read('qv_token')) || this.token();
    if (!newestToken || newestToken === formerToken) return false;
    this.state.dispatch(new SetQvToken(newestToken));
    void this.loadCustomer();
    return true;
  }

  /** Clears the customer's data in the state and in localStorage. */
  private endSession(keepDelivery = false) {
    const isTableAccount = this.state.user()?.only_dinein;
    this.clearLocalStorage(keepDelivery);
    this.clearCustomer(keepDelivery);
    // Guests of a table start again at the home page.
    if (isTableAccount && !keepDelivery) void this.router.navigateByUrl('/homepage', { replaceUrl: true });
  }

  private clearCustomer(keepDelivery = false) {
    this.clearState(keepDelivery);
    this.setLoginState('no_login');
    this.verification.signOut().catch(() => undefined);
  }

  private clearLocalStorage(keepDelivery = false) {
    if (!keepDelivery) this.localStorage.forget('order');
    // While this window has a table's account, another window can have a customer of its own. That customer's data in
    // localStorage is kept.
    if (this.isTokenStored || !this.localStorage.read('qv_token')) this.localStorage.forget('account');
  }

  /** Clears the customer's data in the state. `Channel` then reconnects by itself. */
  private clearState(keepDelivery: boolean, loginState?: LoginState) {
    this.customerRequest.cancel();
    this.isTokenStored = false;
    this.sessionStorage.remove('tableAccount');
    this.state.dispatch(...forgetCustomer(keepDelivery, loginState));
  }

  private setLoginState(state: LoginState) {
    this.state.dispatch(new SetLoginState(state), new SetLoginLoading('not-loading'));
  }

  private token() {
    return this.state.now(state => state.auth.qv_token);
  }

  /**
   * Saves the token in localStorage. The token of a table's account is saved only in sessionStorage. If cookies are
   * disabled, nothing is saved.
   */
  private saveToken(token: string) {
    if (!this.state.user()?.only_dinein) this.localStorage.write('qv_token', token);
    else {
      this.sessionStorage.patch('tableAccount', { token });
      if (this.localStorage.read('qv_token') === token) this.localStorage.remove('qv_token');
    }
    this.isTokenStored = this.localStorage.read('qv_token') === token;
  }
}
