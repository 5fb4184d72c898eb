import { Injectable, inject, signal } from '@angular/core';
import { Router } from '@angular/router';
import { filter, pairwise, startWith } from 'rxjs';
import { LocalStorage, SessionStorage } from '../../core/data/local-storage';
import type { CreateOrderResponse, Order, OrderRequest, InFlightOrder } from '../../core/records/order';
import * as cart from '../../core/store/cart';
import { ClearSelectedInvoice, EndOrder } from '../../core/store/checkout';
import { AddUpdateOrdersFromSocket, SetFetchReservationsTimestamp, UpdatePendingOrders } from '../../core/store/orders';
import type { AppState } from '../../core/store/root';
import { injectState } from '../../core/store/state';
import { AnalyticsService } from '../../customer/analytics/analytics';
import { DeliveryMethod } from '../../ordering/delivery-method/delivery-method';
import { failedOrderPopup } from '../../ordering/popups';
import { SavedCart } from '../../ordering/saved-cart/saved-cart';
import { injectDialogs } from '../../ui/dialogs';
import { selectTickedCoupon } from '../coupons/coupon-problem';
import { tickCoupon } from '../coupons/tick-coupon';
import { gatewayOf, isKnownGateway, isPaidOnline } from '../payment/gateways';
import { isFree } from '../payment/payable';
import { PaymentChoice } from '../payment/payment-choice';
import { PaymentGatewaysService } from '../payment/payment-gateways';
import type { CardChoice } from '../payment/payment-page';
import { extendBookingPopup, sendOrderPopup, sendOrderPayPopup, sendingOrderPopup } from '../popups';
import { FinalPrice } from '../price/final-price';
import { CartAlertsService } from './cart-alerts';
import { injectNetworkInfo } from './network-info';
import { orderFingerprint } from './order-fingerprint';
import { submissionInfo, isBooking } from './order-or-booking';
import { OrderSender, type Outcome, type SentOrder } from './order-sender';
import { orderToSend } from './order-under-way';

/**
 * Sends what is in the cart. The exchange belongs to no popup and no page: whatever closes meanwhile, one tap makes one
 * order, and only an order that exists empties the cart.
 */
@Injectable({ providedIn: 'root' })
export class OrderSubmission {
  private readonly state = injectState();
  private readonly localStorage = inject(LocalStorage);
  private readonly sessionStorage = inject(SessionStorage);
  private readonly dialogs = injectDialogs();
  private readonly router = inject(Router);
  private readonly analytics = inject(AnalyticsService);
  private readonly deliveryMethod = inject(DeliveryMethod);
  private readonly alerts = inject(CartAlertsService);
  private readonly gateways = inject(PaymentGatewaysService);
  private readonly paymentChoice = inject(PaymentChoice);
  private readonly finalPrice = inject(FinalPrice);
  private readonly showNetwork = injectNetworkInfo();
  private readonly orderSender = inject(OrderSender);
  private readonly savedCart = inject(SavedCart);
  /** Meanwhile the channel may tell of the order before its request is answered. */
  readonly sending = signal(false);

  /** A page that was reloaded or closed in the middle of an order leaves it to the next one. */
  startListening() {
    this.state
      .watch(state => state.auth.user?.customer_id)
      .pipe(startWith(undefined), pairwise())
      .subscribe(([before]) => {
        // The device keeps no order of a customer who has signed out.
        if (before) this.orderSender.forget();
        const order = this.orderSender.unfinishedOrder();
        if (order) void this.send(order);
      });
    // Windows at one store share the cart, and so what goes with it; each books for itself.
    this.localStorage
      .changes('lastOrder')
      .pipe(filter(({ now }) => now?.store_id === this.state.currentStore()?.store_id && !this.state.isBookingApp()))
      .subscribe(() => this.resetOrderChoices());
  }

  /** Sends what was priced. Ends where the customer finds the order, or with the reason why there is none. */
  async submit(choice: CardChoice = {}) {
    const order = this.state.now(orderToSend);
    if (order && !this.finalPrice.pending() && (await this.isUnchanged(order))) await this.send(order, choice);
  }

  /** A customer who comes back to the summary after long, or after midnight, first sees what the order costs by now. */
  private async isUnchanged(order: InFlightOrder): Promise<boolean> {
    if (!this.finalPrice.isOld()) return true;
    const hideSpinner = this.dialogs.loading();
    const priced = await this.finalPrice.renew().finally(hideSpinner);
    const current = this.state.now(orderToSend);
    if (!priced || !current) return false;
    const same = orderFingerprint(current) === orderFingerprint(order);
    if (!same) void this.dialogs.toast('popups.send-order-popup.changed', { position: 'top', duration: 6000 });
    return same;
  }

  private async send(order: InFlightOrder, choice?: CardChoice) {
    if (this.sending()) return;
    this.sending.set(true);
    void this.dialogs.open(sendingOrderPopup, { texts: submissionInfo(order.request).sendingPrefix });
    const outcome = await this.runSender(order, choice).finally(() => {
      this.sending.set(false);
      this.dialogs.close(sendingOrderPopup.id);
    });
    if (outcome.end !== 'held-back') return;
    if (!(await this.alerts.confirmDespite(outcome.earlier))) return this.alerts.close();
    // While the question was open, another window may have changed the cart: the summary below it says so first.
    const current = this.state.now(orderToSend);
    if (current && orderFingerprint(current) === orderFingerprint(order)) await this.submit(choice);
    // The other window has ordered the whole cart.
    else if (!current && this.state.user()) await this.showOrders(order.request);
  }

  private async runSender(order: InFlightOrder, choice?: CardChoice): Promise<Outcome> {
    const outcome = await this.orderSender.run(order, sent => this.handleResult(sent, choice));
    if (outcome.end === 'elsewhere' && outcome.made) {
      this.emptyCart(order.request);
      await this.showOrders(order.request);
    }
    return outcome;
  }

  private async handleResult({ order, response }: SentOrder, choice?: CardChoice) {
    if (!response?.success) return void this.showError(order.request, response);
    if (this.state.user()?.customer_id === order.customer_id) return this.finishOrder(response, order, choice);
    // A customer who has been signed out can't pay it, so the store won't make it: what they want stays in the cart.
    if (isPaidOnline(order.request.selectedPaymentMethodID)) return;
    this.emptyCart(order.request);
    this.confirmSent(order.request);
  }

  private async finishOrder(
    { orderItem }: CreateOrderResponse,
    { request, grand_total, made }: InFlightOrder,
    choice?: CardChoice,
  ) {
    const { state } = this;
    this.emptyCart(request);
    const order_id = orderItem?.order_id ?? '';
    // Otherwise the page that made it has told of it, and ended before it could show it.
    if (!made) {
      this.analytics.purchase(order_id, request.cart, grand_total);
      this.analytics.report('complete_order_success', { order_id });
    }
    this.alerts.orderMade();

    const requestedMethod = request.selectedPaymentMethodID;
    const method = orderItem?.selectedPaymentMethodID ?? requestedMethod;
    const online = isPaidOnline(method) && !isFree(orderItem?.grand_total);
    if (isPaidOnline(requestedMethod)) this.paymentChoice.chooseIfOffered(method);
    const user = state.user();
    const isCharged = choice?.card && !gatewayOf(method).wantsAddress;
    const keepsMethod =
      isCharged ||
      user?.fennicQvUser ||
      submissionInfo(request).keepsCustomer ||
      !this.isCurrentStore(request.store_id);
    if (orderItem) this.addToOrders(orderItem);

    // Which card was to pay is not remembered: the customer says it once more.
    await this.showOrders(request, orderItem, online && !choice);
    // Until then, a reload finds the account of a table's guest by the table.
    if (!keepsMethod && state.now(isTableOrMeetingPoint)) this.deliveryMethod.clear();
    if (online && choice && orderItem && isKnownGateway(method)) {
      const { formatted_address } = request;
      void this.gateways.payOrder(
        { formatted_address, ...orderItem },
        method,
        method === requestedMethod ? choice : {},
      );
    } else if (!online && !user?.only_dinein) this.confirmSent(request);
  }

  private confirmSent(request: OrderRequest) {
    if (isBooking(request)) void this.dialogs.open(extendBookingPopup, { submit: true });
    else {
      const alertId = 'orderCompletedAlert';
      void this.dialogs.alert('', { id: alertId, cssClass: alertId, header: 'order-success' });
    }
  }

  /** With the payment of the order, if it still waits for it. */
  private async showOrders(request: OrderRequest, order?: Order, unpaid = false) {
    const { page } = submissionInfo(request);
    const path = order && unpaid && !isBooking(request) ? [page, order.store_id, order.order_id] : [page];
    const tableOnly = this.state.user()?.only_dinein;
    if (tableOnly) this.sessionStorage.patch('tableAccount', { order_id: order?.order_id });
    const queryParams = tableOnly ? { createOrder: true } : {};
    // A page that can't be loaded must not keep the order from being paid.
    await this.router.navigate(path, { queryParams, replaceUrl: true }).catch(() => false);
    [sendingOrderPopup, sendOrderPopup, sendOrderPayPopup].forEach(({ id }) => this.dialogs.close(id));
  }

  /** What another window has added meanwhile stays. */
  private emptyCart({ cart: ordered, store_id }: OrderRequest) {
    // After a reload the order may be known before its cart has been taken up again.
    this.savedCart.restore();
    const lines = this.state.now(state => state.cart.products) ?? [];
    const remaining = lines.filter(line => !ordered.some(({ cart_id }) => cart_id === line.cart_id));
    this.state.dispatch(remaining.length ? new cart.SetCartProducts(remaining) : new cart.ClearCart());
    if (this.isCurrentStore(store_id)) this.resetOrderChoices();
  }

  /** Another store's order may have been left behind by a page that was closed: it takes nothing from what is chosen here. */
  private isCurrentStore(store_id: string): boolean {
    return (this.state.currentStore()?.store_id ?? store_id) === store_id;
  }

  /** Nothing that went with this order goes into the next one. */
  private resetOrderChoices() {
    const { cartCustomOptionsActive, cartCustomOptions = [] } = this.state.currentStore() ?? {};
    const options = cartCustomOptionsActive ? cartCustomOptions : [];
    this.localStorage.forget('oneOrder');
    this.deliveryMethod.change({ selectedPreorderDate: null });
    this.state.dispatch(
      new EndOrder(),
      new ClearSelectedInvoice(),
      ...options.map(option => new cart.AddUpdateCustomOptionSelection(option)),
    );
  }

  /** The customer sees the order at once, whatever the channel does. */
  private addToOrders(order: Order) {
    const isListed = this.state.now(({ pendingOrders }) =>
      pendingOrders.pendingOrders.some(
        pending => pending.order_id === order.order_id && pending.store_id === order.store_id,
      ),
    );
    if (order.status && !isListed)
      this.state.dispatch(new AddUpdateOrdersFromSocket(order), new UpdatePendingOrders(order));
  }

  private async showError(request: OrderRequest, response: CreateOrderResponse | undefined) {
    const { dialogs } = this;
    const { lostText, errorPrefix } = submissionInfo(request);
    const comment = response ? response.comment_id : 'create_order_failed_after_retry';
    this.analytics.report('complete_order_failed', { comment });
    const options = { header: 'errorMessages.alert' };
    if (!response) return void dialogs.alert(lostText, options);

    // Its new price would tell of the same coupon once more.
    const refused = response.comment_id === 'coupon_does_not_exist' && this.state.now(selectTickedCoupon);
    if (refused) this.state.dispatch(...this.state.now(tickCoupon(refused, false)));
    // The cart may have become something that can't be had, or not at this price.
    this.state.dispatch(cart.recalculatePrice());
    const wantsNetwork = response.comment_id === 'the-selected-payment-method-is-must-connect-to-network';
    if (wantsNetwork && !isBooking(request)) return this.showNetwork();
    if (response.comment_id === 'prompt_for_preorder') {
      [sendOrderPopup, sendOrderPayPopup].forEach(({ id }) => dialogs.close(id));
      return void dialogs.open(failedOrderPopup);
    }
    await dialogs.alert(dialogs.errorText(response, errorPrefix), options);
    // The form then offers the hours that are left.
    if (response.comment_id === 'slot_not_available')
      this.state.dispatch(new SetFetchReservationsTimestamp(`${Date.now()}`));
  }
}

/** A table, or a meeting point, is chosen anew for each order. */
const isTableOrMeetingPoint = ({ deliveryMethodAddress: { orderPickup, dineIn, selectedAddress } }: AppState) =>
  !orderPickup && (!!dineIn || !!selectedAddress?.fixed_address_id);
