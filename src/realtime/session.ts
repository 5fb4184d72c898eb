import { Injectable, inject } from '@angular/core';
import { Router } from '@angular/router';
import { filter, throttleTime } from 'rxjs';
import type { CustomerInfoResponse } from '../core/data/responses';
import { DataStorageService } from '../core/data/data-storage';
import { DeviceStore } from '../core/data/device-store';
import { RequestError } from '../core/data/request';
import { ClearBranchLinkData, SetBranchLinkData } from '../core/store/app';
import {
  ClearNewCustomer,
  ClearQvToken,
  ClearUser,
  LoginState,
  SetCustomerOrdersRenewToken,
  SetKioskCustomerOrdersRenewToken,
  SetLoginLoading,
  SetLoginState,
  SetMigrationCustomerID,
  SetQvToken,
} from '../core/store/auth';
import { DeliveryMethodAddressClearState } from '../core/store/delivery';
import { SetActiveDrawsNumber, SetUserLoyaltyProducts, SetUserRanking } from '../core/store/loyalty';
import { injectState } from '../core/store/state';
import { PhoneVerification } from '../platform/phone-verification';
import { injectDialogs } from '../ui/dialogs';
import { AnalyticsService } from './analytics';
import { Channel } from './channel';
import { CustomerRecord } from './customer-record';

/**
 * Who is signed in, from a token to the end of the session. Signing in is asked for with `SetNewCustomer`; every token
 * in the state brings its customer.
 */
@Injectable({ providedIn: 'root' })
export class Session {
  private readonly state = injectState();
  private readonly data = inject(DataStorageService);
  private readonly device = inject(DeviceStore);
  private readonly dialogs = injectDialogs();
  private readonly router = inject(Router);
  private readonly analytics = inject(AnalyticsService);
  private readonly verification = inject(PhoneVerification);
  private readonly channel = inject(Channel);
  private readonly record = inject(CustomerRecord);
  private asked = 0;
  /** Counts what makes an earlier answer worthless. */
  private turn = 0;
  private unanswered = false;

  constructor() {
    this.resume();
    this.state
      .watch(state => state.auth.qv_token)
      .pipe(filter(Boolean))
      .subscribe(() => this.loadCustomer());
    this.state
      .watch(state => state.auth.logoutFlagTimestamp)
      .pipe(filter(Boolean))
      .subscribe(flag => this.signOut({ keepDelivery: flag.startsWith('do_not_navigate') }));

    this.channel.alive.pipe(filter(() => this.unanswered)).subscribe(() => this.load());
    this.channel.refused.pipe(throttleTime(60_000)).subscribe(() => this.load());
  }

  /** Takes the token of a sign-in or a renewal. */
  acceptToken(token: string | undefined) {
    if (!token || token === 'null') return;
    this.state.dispatch(new SetQvToken(token));
    this.saveToken();
  }

  /** Ends the session. The device forgets the delivery method either way; `keepDelivery` leaves it in the state. */
  signOut({ keepDelivery = false } = {}) {
    this.state.dispatch(new ClearBranchLinkData());
    this.clearCustomer(keepDelivery);
  }

  /** Ends the session once the customer has agreed. */
  async askSignOut() {
    const [header, message] = this.state.user()?.only_dinein
      ? ['popups.logout-alert-popup.new-order', 'popups.logout-alert-popup.do-you-want-to-start-a-new-order-from-start']
      : ['popups.logout-alert-popup.exit', 'popups.logout-alert-popup.do-you-want-to-logout'];
    const answers = { no: 'popups.logout-alert-popup.cancel', yes: 'popups.logout-alert-popup.yes' };
    if (!(await this.dialogs.confirm(message, { header, ...answers }))) return;
    this.analytics.vlAnalyticsMessage('logged_out');
    this.signOut();
    void this.router.navigateByUrl('/homepage', { replaceUrl: true });
  }

  /** The session of the last visit goes on. */
  private resume() {
    const { user, qv_token } = this.state.now(state => state.auth);
    const token = qv_token ?? this.device.read('qv_token');
    if (user) this.setLoginState('login_completed');
    else if (token) this.state.dispatch(new SetLoginState('login_loading'), new SetQvToken(token));
    else this.setLoginState('no_login');
  }

  /** Renewed tokens come often and change nobody; a token without a customer always needs one. */
  private loadCustomer() {
    if (this.state.user() && Date.now() - this.asked < 5000) return;
    void this.load();
  }

  private async load() {
    const { qv_token } = this.state.now(state => state.auth);
    if (!qv_token) return;
    this.asked = Date.now();
    this.unanswered = false;
    const turn = ++this.turn;
    const { active_loyalty_app, contestSystemEnabled, migrating_points_from_group } = this.state.group() ?? {};
    const parts = { active_loyalty_app, customerDraws: contestSystemEnabled, migrating_points_from_group };
    const takeRecord = this.record.expect();
    try {
      const answer = await this.data.get_user_data(parts);
      if (turn !== this.turn) return;
      if (answer.success) this.setCustomer(answer, takeRecord);
      else void this.dialogs.toast(this.dialogs.reason(answer));
    } catch (error) {
      if (turn !== this.turn) return;
      if (error instanceof RequestError && error.unauthorized) return this.refuse();
      // The token may well be good: it stays, and is tried again once the server is heard.
      this.unanswered = true;
    }
    this.setLoginState('login_completed');
  }

  private setCustomer(
    { user, loyaltyapp, activeDrawsNumber }: CustomerInfoResponse,
    takeRecord: ReturnType<CustomerRecord['expect']>,
  ) {
    if (user.only_dinein && this.router.url.includes('homepage')) {
      void this.router.navigateByUrl('/catalog', { replaceUrl: true });
    }
    takeRecord(user);
    this.state.dispatch(new SetActiveDrawsNumber(activeDrawsNumber ?? null));
    this.saveToken();
    if (!loyaltyapp) return;
    const { products = [], total_products, rank } = loyaltyapp;
    this.state.dispatch(new SetUserLoyaltyProducts(products));
    if (total_products && rank) this.state.dispatch(new SetUserRanking({ total_products, rank }));
  }

  /** A link that waited for the customer is carried out again, now for nobody. */
  private refuse() {
    const { branchLinkData, coupon_rule_id, affiliate_coupon_code } = this.state.now(state => state.branchLinkData);
    this.clearCustomer(false);
    const event = branchLinkData?.event;
    const promotion = event === 'promo_link' && (coupon_rule_id || affiliate_coupon_code);
    if (promotion || event === 'scanned_order' || event === 'login') {
      this.state.dispatch(new SetBranchLinkData(branchLinkData));
    }
  }

  /** What the customer's own slices hold goes with `ClearUser`; the channel changes by itself. */
  private clearCustomer(keepDelivery: boolean) {
    this.turn++;
    this.unanswered = false;
    if (!keepDelivery) this.state.dispatch(new DeliveryMethodAddressClearState());
    this.state.dispatch(
      new ClearUser(),
      new ClearQvToken(),
      new ClearNewCustomer(),
      new SetMigrationCustomerID(null),
      new SetCustomerOrdersRenewToken(null),
      new SetKioskCustomerOrdersRenewToken(null),
    );
    this.setLoginState('no_login');
    this.device.remove(
      'deliveryMethodAddress',
      'qv_token',
      'customerInvoice',
      'cartCustomOptions',
      'migration_customer_id',
    );
    this.verification.signOut().catch(() => undefined);
  }

  private setLoginState(state: LoginState) {
    this.state.dispatch(new SetLoginState(state), new SetLoginLoading('not-loading'));
  }

  /** The token of a table's own customer never stays on the device. */
  private saveToken() {
    const { user, qv_token } = this.state.now(state => state.auth);
    if (user?.only_dinein) this.device.remove('qv_token');
    else if (qv_token) this.device.write('qv_token', qv_token);
  }
}
