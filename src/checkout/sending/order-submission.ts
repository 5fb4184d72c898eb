import { Injectable, inject, signal } from '@angular/core';
import { Router } from '@angular/router';
import { filter, pairwise, startWith, take } from 'rxjs';
import { LocalStorage, SessionStorage } from '../../core/data/local-storage';
import { isTooLate } from '../../core/data/too-late';
import type { CreateOrderResponse, Order, OrderRequest, InFlightOrder } from '../../core/records/order';
import { setServerTime } from '../../core/server-time';
import * as cart from '../../core/store/cart';
import { ClearSelectedInvoice, EndOrder } from '../../core/store/checkout';
import { SetFetchReservationsTimestamp } from '../../core/store/orders';
import type { AppState } from '../../core/store/root';
import { selectOrder } from '../../core/store/selectors';
import { injectState } from '../../core/store/state';
import { AnalyticsService } from '../../customer/analytics/analytics';
import { CustomerLists } from '../../customer/lists/customer-lists';
import { DeliveryMethod } from '../../ordering/delivery-method/delivery-method';
import { DineInValidationsService } from '../../ordering/dine-in/dine-in-validations';
import { failedOrderPopup } from '../../ordering/popups';
import { SavedCart } from '../../ordering/saved-cart/saved-cart';
import { resetExtras } from '../../ordering/saved-cart/saved-options';
import { injectDialogs } from '../../ui/dialogs';
import { selectTickedCoupon } from '../coupons/coupon-problem';
import { tickCoupon } from '../coupons/tick-coupon';
import { gatewayInfo, isKnownGateway, isPaidOnline } from '../payment/gateways';
import { isFree } from '../payment/payable';
import { PaymentChoice } from '../payment/payment-choice';
import { PaymentGatewaysService } from '../payment/payment-gateways';
import type { CardChoice } from '../payment/payment-page';
import { extendBookingPopup, sendOrderPopup, sendOrderPayPopup, sendingOrderPopup } from '../popups';
import { FinalPrice } from '../price/final-price';
import { CartAlertsService } from './cart-alerts';
import { createdOrder, orderToSend } from './in-flight-order';
import { injectNetworkInfo } from './network-info';
import { orderFingerprint } from './order-fingerprint';
import { submissionInfo, isBooking } from './order-or-booking';
import { OrderSender, type Outcome, type SentOrder } from './order-sender';

/**
 * Sends the order in the cart. Popups and pages may close meanwhile without losing or repeating the order. The cart is
 * emptied only after the order was made.
 */
@Injectable({ providedIn: 'root' })
export class OrderSubmission {
  private readonly state = injectState();
  private readonly localStorage = inject(LocalStorage);
  private readonly sessionStorage = inject(SessionStorage);
  private readonly dialogs = injectDialogs();
  private readonly router = inject(Router);
  private readonly analytics = inject(AnalyticsService);
  private readonly customerLists = inject(CustomerLists);
  private readonly deliveryMethod = inject(DeliveryMethod);
  private readonly dineInValidations = inject(DineInValidationsService);
  private readonly alerts = inject(CartAlertsService);
  private readonly gateways = inject(PaymentGatewaysService);
  private readonly paymentChoice = inject(PaymentChoice);
  private readonly finalPrice = inject(FinalPrice);
  private readonly showNetworkInfo = injectNetworkInfo();
  private readonly orderSender = inject(OrderSender);
  private readonly savedCart = inject(SavedCart);
  /** True while an order is being sent. The new order may already arrive by WebSocket during this time. */
  readonly sending = signal(false);

  /** Continues an order if the app was closed or reloaded while sending it. */
  startListening() {
    this.state
      .watch(state => state.auth.user?.customer_id)
      .pipe(startWith(undefined), pairwise())
      .subscribe(([before]) => {
        // After a sign-out, removes the former customer's orders from localStorage.
        if (before) this.orderSender.forget();
        const order = this.orderSender.unfinishedOrder();
        if (order) void this.send(order);
      });
    // Windows at the same store share one cart, except in booking apps. If another window has ordered the cart, resets
    // the choices made for the order.
    this.localStorage
      .changes('lastOrder')
      .pipe(filter(({ now }) => now?.store_id === this.state.currentStore()?.store_id && !this.state.isBookingApp()))
      .subscribe(() => this.resetOrderChoices());
  }

  /**
   * Sends the order if its price is current. Resolves once the customer sees the order, or the reason why it failed.
   */
  async submit(cardChoice: CardChoice = {}) {
    // Closes the summary, because the question whether the guest is still at the table opens only when nothing else is
    // open.
    if (this.dineInValidations.isQuestionDue()) return this.alerts.close();
    const order = this.state.now(orderToSend);
    if (order && !this.finalPrice.pending() && (await this.isUnchanged(order))) await this.send(order, cardChoice);
  }

  /**
   * Returns whether the order still has the price that the customer sees. Requests a new price if the last one is older
   * than five minutes.
   */
  private async isUnchanged(order: InFlightOrder): Promise<boolean> {
    if (!this.finalPrice.isOld()) return true;
    const hideSpinner = this.dialogs.showSpinner();
    const isPriced = await this.finalPrice.renew().finally(hideSpinner);
    const currentOrder = this.state.now(orderToSend);
    if (!isPriced || !currentOrder) return false;
    const isSame = orderFingerprint(currentOrder) === orderFingerprint(order);
    if (!isSame) void this.dialogs.toast('popups.send-order-popup.changed', { position: 'top', duration: 6000 });
    return isSame;
  }

  private async send(order: InFlightOrder, cardChoice?: CardChoice) {
    if (this.sending()) return;
    this.sending.set(true);
    void this.dialogs.open(sendingOrderPopup, { keyPrefix: submissionInfo(order.request).sendingPrefix });
    const outcome = await this.runSender(order, cardChoice).finally(() => {
      this.sending.set(false);
      this.dialogs.close(sendingOrderPopup.id);
    });
    if (outcome.type !== 'held-back') return;
    if (!(await this.alerts.confirmNewOrder(outcome.earlierOrder))) return this.alerts.close();
    // Sends the order only if it is unchanged, because another window may have changed the cart meanwhile.
    const currentOrder = this.state.now(orderToSend);
    if (currentOrder && orderFingerprint(currentOrder) === orderFingerprint(order)) await this.submit(cardChoice);
    // If the cart is empty, another window has ordered its products.
    else if (!currentOrder && this.state.user()) await this.showOrders(order.request);
  }

  private async runSender(order: InFlightOrder, cardChoice?: CardChoice): Promise<Outcome> {
    const outcome = await this.orderSender.run(order, sentOrder => this.handleResult(sentOrder, cardChoice));
    if (outcome.type === 'finished-elsewhere' && outcome.isMade) {
      this.emptyCart(order.request);
      await this.showOrders(order.request);
    }
    return outcome;
  }

  private async handleResult({ order, response }: SentOrder, cardChoice?: CardChoice) {
    if (!response?.success) return void this.showError(order.request, response);
    if (this.state.user()?.customer_id === order.customer_id) return this.finishOrder(response, order, cardChoice);
    // The customer has signed out meanwhile, and can no longer pay online. The store doesn't prepare an unpaid order,
    // so its products stay in the cart.
    if (isPaidOnline(order.request.selectedPaymentMethodID)) return;
    this.emptyCart(order.request);
    this.confirmSent(order.request);
  }

  private async finishOrder(
    { orderItem }: CreateOrderResponse,
    { request, grand_total, made, sent_at }: InFlightOrder,
    cardChoice?: CardChoice,
  ) {
    const { state } = this;
    this.emptyCart(request);
    const order_id = orderItem?.order_id ?? '';
    // `made` is set if the app was closed before it could show the order. The purchase was reported before that.
    if (!made) {
      this.analytics.purchase(order_id, request.cart, grand_total);
      this.analytics.report('complete_order_success', { order_id });
    }
    this.alerts.resetWarning();

    const requestedMethod = request.selectedPaymentMethodID;
    const method = orderItem?.selectedPaymentMethodID ?? requestedMethod;
    const needsOnlinePayment = isPaidOnline(method) && !isFree(orderItem?.grand_total);
    if (isPaidOnline(requestedMethod)) this.paymentChoice.chooseIfOffered(method);
    const user = state.user();
    const isCardCharged = cardChoice?.card && !gatewayInfo(method).wantsAddress;
    const keepsDeliveryMethod =
      isCardCharged ||
      user?.fennicQvUser ||
      submissionInfo(request).keepsCustomerData ||
      !this.isCurrentStore(request.store_id);
    const order = orderItem && createdOrder(orderItem, { request, grand_total });
    if (order) this.customerLists.addOrder(order);
    if (order && !orderItem.timestamp && !isTooLate(sent_at)) this.readServerTime(order);

    // After a reload, `cardChoice` is missing. The page of orders then asks for the card again.
    await this.showOrders(request, order, needsOnlinePayment && !cardChoice);
    // Clears the table only after the order is shown. If the app is reloaded before that, it needs the table to find
    // the guests' shared account.
    if (!keepsDeliveryMethod && state.now(isTableOrMeetingPoint)) this.deliveryMethod.clear();
    if (needsOnlinePayment && cardChoice && order && isKnownGateway(method)) {
      void this.gateways.payOrder(order, method, method === requestedMethod ? cardChoice : {});
    } else if (!needsOnlinePayment && !user?.only_dinein) this.confirmSent(request);
  }

  /** Sets the server time once the server reports the new order. Until then, the order has the device's time. */
  private readServerTime(order: Order) {
    const createdAt = Date.now();
    this.state
      .watch(state => Number(selectOrder(order)(state)?.timestamp))
      .pipe(
        filter(timestamp => !!timestamp && timestamp !== order.timestamp),
        take(1),
      )
      .subscribe(timestamp => setServerTime(timestamp, createdAt));
  }

  private confirmSent(request: OrderRequest) {
    if (isBooking(request)) void this.dialogs.open(extendBookingPopup);
    else {
      const alertId = 'orderCompletedAlert';
      void this.dialogs.alert('', { id: alertId, cssClass: alertId, header: 'order-success' });
    }
  }

  /** Opens the page of orders. With `opensPayment`, the page also opens the payment of `order`. */
  private async showOrders(request: OrderRequest, order?: Order, opensPayment = false) {
    const { page } = submissionInfo(request);
    const path = order && opensPayment && !isBooking(request) ? [page, order.store_id, order.order_id] : [page];
    const isTableAccount = this.state.user()?.only_dinein;
    if (isTableAccount) this.sessionStorage.patch('tableAccount', { order_id: order?.order_id });
    const queryParams = isTableAccount ? { createOrder: true } : {};
    // The payment continues even if the page can't be loaded.
    await this.router.navigate(path, { queryParams, replaceUrl: true }).catch(() => false);
    [sendingOrderPopup, sendOrderPopup, sendOrderPayPopup].forEach(({ id }) => this.dialogs.close(id));
  }

  /** Removes the ordered lines from the cart. Lines that another window has added meanwhile stay. */
  private emptyCart({ cart: orderedLines, store_id }: OrderRequest) {
    // After a reload, the result may arrive before the saved cart is restored.
    this.savedCart.restore();
    const lines = this.state.now(state => state.cart.products) ?? [];
    const remainingLines = lines.filter(line => !orderedLines.some(({ cart_id }) => cart_id === line.cart_id));
    this.state.dispatch(remainingLines.length ? new cart.SetCartProducts(remainingLines) : new cart.ClearCart());
    if (this.isCurrentStore(store_id)) this.resetOrderChoices();
  }

  /**
   * Returns true if `store_id` is the current store, or if no store is selected yet. An order that continues after a
   * reload may belong to another store, and must not reset the choices made for the current store.
   */
  private isCurrentStore(store_id: string): boolean {
    return (this.state.currentStore()?.store_id ?? store_id) === store_id;
  }

  /** Resets the customer's choices that don't apply to the next order, such as preorder time and invoice. */
  private resetOrderChoices() {
    this.localStorage.forget('oneOrder');
    this.deliveryMethod.change({ selectedPreorderDate: null });
    this.state.dispatch(new EndOrder(), new ClearSelectedInvoice(), ...resetExtras(this.state.currentStore()));
  }

  private async showError(request: OrderRequest, response: CreateOrderResponse | undefined) {
    const { dialogs } = this;
    const { noResponseText, errorPrefix } = submissionInfo(request);
    const comment = response ? response.comment_id : 'create_order_failed_after_retry';
    this.analytics.report('complete_order_failed', { comment });
    const options = { header: 'errorMessages.alert' };
    if (!response) return void dialogs.alert(noResponseText, options);

    // Unticks the refused coupon. Otherwise, the next price response would lead to the same message.
    const refusedCoupon = response.comment_id === 'coupon_does_not_exist' && this.state.now(selectTickedCoupon);
    if (refusedCoupon) this.state.dispatch(...this.state.now(tickCoupon(refusedCoupon, false)));
    // Products or prices may have changed.
    this.state.dispatch(cart.recalculatePrice());
    const needsNetwork = response.comment_id === 'the-selected-payment-method-is-must-connect-to-network';
    if (needsNetwork && !isBooking(request)) return this.showNetworkInfo();
    if (response.comment_id === 'prompt_for_preorder') {
      [sendOrderPopup, sendOrderPayPopup].forEach(({ id }) => dialogs.close(id));
      return void dialogs.open(failedOrderPopup);
    }
    await dialogs.alert(dialogs.serverMessage(response, errorPrefix), options);
    // Makes the page load the free time slots again.
    if (response.comment_id === 'slot_not_available')
      this.state.dispatch(new SetFetchReservationsTimestamp(`${Date.now()}`));
  }
}

/** Returns whether the delivery method has to be selected anew for each order, as for tables and meeting points. */
const isTableOrMeetingPoint = ({ deliveryMethodAddress: { orderPickup, dineIn, selectedAddress } }: AppState) =>
  !orderPickup && (!!dineIn || !!selectedAddress?.fixed_address_id);
