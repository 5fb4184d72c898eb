import { Injectable, inject } from '@angular/core';
import type { UserEvent } from '../../core/records/channel';
import type { Order } from '../../core/records/order';
import { isSameCompany } from '../../core/same-company';
import { SetCustomerOrdersRenewToken, SetKioskCustomerOrdersRenewToken } from '../../core/store/auth';
import {
  AddUpdateUserLoyaltyProductsFromSocket,
  RemoveUserLoyaltyProductFromSocket,
  UpdateUserRankFromSocket,
  UpdateUserTotalProductsFromSocket,
} from '../../core/store/loyalty';
import {
  AddUpdateOrdersFromSocket,
  CheckPendingOrdersFromFetch,
  UpdatePendingOrders,
  UpdateReservationFromOrderSocket,
  UpdateReservationFromSocket,
} from '../../core/store/orders';
import { injectState } from '../../core/store/state';
import { isExpired } from '../../ui/dates/time-left';
import { AnalyticsService } from '../analytics/analytics';
import { PaymentPopups } from '../bank/payment-popups';
import { CouponCodes } from '../coupon-codes/coupon-codes';
import { CustomerData } from '../lists/customer-data';
import { CustomerLists } from '../lists/customer-lists';
import { CustomerRecord } from '../record/customer-record';
import { Session } from '../session/session';
import { Channel } from './channel';

type Event<Name> = Extract<UserEvent, { event: Name }>;

/** Updates the state when the server sends an event to a signed-in customer. */
@Injectable({ providedIn: 'root' })
export class CustomerEvents {
  private readonly state = injectState();
  private readonly analytics = inject(AnalyticsService);
  private readonly session = inject(Session);
  private readonly record = inject(CustomerRecord);
  private readonly coupons = inject(CouponCodes);
  private readonly payments = inject(PaymentPopups);
  private readonly customerData = inject(CustomerData);
  private readonly customerLists = inject(CustomerLists);
  private readonly channel = inject(Channel);

  startListening() {
    const { state, coupons, customerLists, payments, customerData } = this;
    const handlers: { [E in UserEvent as E['event']]?: (event: E) => void } = {
      renew_token: event => this.handleToken(event),
      order: ({ order }) => this.handleOrder(order),
      customer_cards: event => this.handleCards(event),
      points_updated: () => customerData.refresh('points'),
      'reservation-updated': ({ data }) =>
        customerLists.applyChange('reservations', new UpdateReservationFromSocket(data)),

      'loyaltyapp-product-updated': ({ data }) => state.dispatch(new AddUpdateUserLoyaltyProductsFromSocket(data)),
      'loyaltyapp-product-removed': ({ data }) => state.dispatch(new RemoveUserLoyaltyProductFromSocket(data)),
      'loyaltyapp-ranked-up': ({ data }) => state.dispatch(new UpdateUserRankFromSocket(data)),
      'loyaltyapp-total-products-updated': ({ data }) => state.dispatch(new UpdateUserTotalProductsFromSocket(data)),

      invalid_token: () => this.session.loadCustomer(),
      'coupon-created': () => coupons.handleCreatedCoupon(),
      'coupon-used': () => coupons.handleUsedCoupon(),
      check_coupon_rule_id_response: () => coupons.handleConfirmedCode('coupon_rule_id'),
      check_affiliate_coupon_code_response: () => coupons.handleConfirmedCode('affiliate_coupon_code'),

      piraeus_tds_popup: ({ tds_url }) => payments.showConfirmation(tds_url),
      piraeus_acs_popup: ({ acs_url }) => payments.showConfirmation(acs_url),
      piraeus_info_popup: event => payments.showNotice(event),
      // "navigation_to_bank_modal" needs no handler: the customer has only reached the bank's page, and is still
      // paying.
    };
    this.channel.events.customer.subscribe(event => handlers[event.event]?.(event as never));
  }

  private handleToken({ qv_token, orders, kiosk_orders = [] }: Event<'renew_token'>) {
    // If the event contains no `qv_token`, the server has refused the old token. Requesting the customer then shows
    // whether the session has ended.
    if (!qv_token) return void this.session.loadCustomer();
    this.analytics.report('renew_token');
    const { qv_token: formerToken, user } = this.state.now(({ auth }) => auth);
    this.session.renewToken(qv_token);
    // If the customer has signed out in another window, `renewToken()` has ended the session in this window, too.
    if (!this.state.user()) return;
    // `Session` reloads the customer's record whenever the token changes. If the token is still the same, the record is
    // only reloaded to replace an expired code for the kiosk.
    const isKioskCodeExpired =
      user?.kiosk_expiration_timestamp && isExpired(user.kiosk_expiration_timestamp, Date.now());
    if (qv_token === formerToken && isKioskCodeExpired) void this.session.loadCustomer();
    this.coupons.requestLinkCoupon();

    if (!orders) return;
    const ownOrders = orders.filter(order => this.isOwn(order));
    this.state.dispatch(new SetCustomerOrdersRenewToken(ownOrders));
    this.customerLists.applyChange('orders', new CheckPendingOrdersFromFetch(ownOrders));
    // Updates of these orders may have been missed while the channel was closed.
    this.customerLists.applyChange('orders', ...ownOrders.map(order => new AddUpdateOrdersFromSocket(order)));
    // The home page shows its offers only once both lists are set.
    this.state.dispatch(new SetKioskCustomerOrdersRenewToken(kiosk_orders));
  }

  private handleOrder(order: Order) {
    if (!this.isOwn(order)) return;
    if (order.reservation_id)
      this.customerLists.applyChange('reservations', new UpdateReservationFromOrderSocket(order));
    this.customerLists.applyChange('orders', new AddUpdateOrdersFromSocket(order), new UpdatePendingOrders(order));
  }

  private handleCards({ customer_id, cards }: Event<'customer_cards'>) {
    const user = this.state.user();
    if (user?.customer_id === customer_id) this.record.beginUpdate()({ ...user, cards });
  }

  /**
   * Returns whether an order belongs to the customer. At stores with prices by company, an order for a company must
   * belong to one of the customer's companies.
   */
  private isOwn({ migration_customer_id: company }: Order) {
    const user = this.state.user();
    if (!company || !user || !this.state.currentStore()?.vatBasedCustomerProductsActive) return true;
    return !!user.invoiceData?.some(({ migration_customer_id }) => isSameCompany(migration_customer_id, company));
  }
}
