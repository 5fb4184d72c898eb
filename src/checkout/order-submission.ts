import { Injectable, inject } from '@angular/core';
import { Router } from '@angular/router';
import { delay } from 'es-toolkit';
import { DataStorageService } from '../core/data/data-storage';
import { DeviceStore } from '../core/data/device-store';
import type { CreateOrderResponse, Order, OrderRequest } from '../core/records/order';
import type { PaymentGatewayId } from '../core/records/payment';
import type { CartProduct } from '../core/records/product';
import * as cart from '../core/store/cart';
import { ClearSelectedInvoice, SetOrderComments, SetSelectedPaymentMethodID } from '../core/store/checkout';
import { AddUpdateOrdersFromSocket, UpdatePendingOrders } from '../core/store/orders';
import type { AppState } from '../core/store/root';
import { injectState } from '../core/store/state';
import { DeliveryMethod } from '../ordering/delivery-method/delivery-method';
import { failedOrder } from '../ordering/popups';
import { AnalyticsService } from '../realtime/analytics';
import { CustomerRecord } from '../realtime/customer-record';
import { injectDialogs } from '../ui/dialogs';
import { CartAlertsService } from './cart-alerts';
import { gatewayOf } from './gateways';
import { injectNetworkInfo } from './network-info';
import { buildOrderRequest } from './order-request';
import { PaymentGatewaysService } from './payment-gateways';
import type { CardChoice } from './payment-page';
import { sendOrder, sendOrderPay, sendingOrder } from './popups';

/**
 * Sends what is in the cart. The exchange belongs to no popup and no page: whatever closes meanwhile, one tap makes one
 * order, and only an order that exists empties the cart.
 */
@Injectable({ providedIn: 'root' })
export class OrderSubmission {
  private readonly state = injectState();
  private readonly data = inject(DataStorageService);
  private readonly device = inject(DeviceStore);
  private readonly dialogs = injectDialogs();
  private readonly router = inject(Router);
  private readonly analytics = inject(AnalyticsService);
  private readonly method = inject(DeliveryMethod);
  private readonly alerts = inject(CartAlertsService);
  private readonly gateways = inject(PaymentGatewaysService);
  private readonly showNetwork = injectNetworkInfo();
  private readonly record = inject(CustomerRecord);
  private busy = false;

  /** Ends on the orders page, or with the reason why there is no order. */
  async submit(choice: CardChoice = {}) {
    const request = this.state.now(state => buildOrderRequest(state));
    const takeRecord = this.record.expect();
    if (this.busy || !request?.cart.length) return;
    this.busy = true;
    void this.dialogs.open(sendingOrder);
    try {
      const { sent, answer } = await this.exchange(request);
      if (answer?.success) {
        takeRecord(answer.updatedCustomer);
        await this.complete(answer, sent, choice);
      } else this.explain(answer);
    } finally {
      this.busy = false;
      this.dialogs.close(sendingOrder.kind);
    }
  }

  /** Two requests at most. Without an answer nobody knows whether there is an order. */
  private async exchange(request: OrderRequest): Promise<{ sent: OrderRequest; answer?: CreateOrderResponse }> {
    const arrived = this.listenFor(request);
    const first = await this.post(request);
    if (first && (first.success || !first.retry)) return { sent: request, answer: first };
    this.reportFailure(first ? first.comment_id : 'create_order_failed_will_retry');
    await delay(first ? 20_000 : 5000);
    // A server that asks for the order once more gets it as it stands now. One that has not answered may have taken it,
    // which it can only tell by the very same request.
    const sent = (first && this.state.now(state => buildOrderRequest(state))) ?? request;
    return { sent, answer: arrived() ?? (await this.post(sent)) ?? arrived() };
  }

  private post(request: OrderRequest): Promise<CreateOrderResponse | undefined> {
    return this.data.createOrder(request).catch(() => undefined);
  }

  /** The channel may tell of an order whose answer was lost. */
  private listenFor({ store_id, selectedPaymentMethodID }: OrderRequest) {
    const began = Date.now();
    const total = Number(this.state.now(({ cartPrices }) => cartPrices.cartPrices?.grand_total));
    const there = () =>
      this.state.now(({ pendingOrders }) => pendingOrders.pendingOrders.filter(order => order.store_id === store_id));
    const before = there().map(({ order_id }) => order_id);
    return (): CreateOrderResponse | undefined => {
      const orderItem = there().find(
        order =>
          !before.includes(order.order_id) &&
          // Clocks differ, though not by much.
          Number(order.timestamp) > began - 60_000 &&
          order.selectedPaymentMethodID === selectedPaymentMethodID &&
          Number(order.grand_total) === total,
      );
      return orderItem && { success: true, orderItem };
    };
  }

  private async complete({ orderItem }: CreateOrderResponse, sent: OrderRequest, choice: CardChoice) {
    const { state, dialogs } = this;
    const order_id = orderItem?.order_id ?? '';
    const total = state.now(({ cartPrices }) => cartPrices.cartPrices?.grand_total ?? 0);
    this.analytics.purchase(order_id, sent.cart, total);
    this.analytics.vlAnalyticsMessage('complete_order_success', { order_id });
    this.alerts.clearPendingOrderAlertAlreadyShowedInCompleteOrder();

    const user = state.user();
    const method = (orderItem?.selectedPaymentMethodID ?? sent.selectedPaymentMethodID) as PaymentGatewayId;
    const { page, wantsAddress } = gatewayOf(method);
    const charged = choice.card && !wantsAddress;
    if (!charged && !user?.fennicQvUser && state.now(isBoundToPlace)) this.method.clear();
    this.emptyCart(sent.cart);
    state.dispatch(new SetSelectedPaymentMethodID(method));
    if (orderItem) this.list(orderItem);

    const next = user?.only_dinein ? '/orders?createOrder=true' : '/orders';
    // A page that can't be loaded must not keep the order from being paid.
    await this.router.navigateByUrl(next, { replaceUrl: true }).catch(() => false);
    [sendingOrder, sendOrder, sendOrderPay].forEach(({ kind }) => dialogs.close(kind));
    if (page && orderItem) {
      const { formatted_address } = sent;
      const card = method === sent.selectedPaymentMethodID ? choice : {};
      void this.gateways.payOrder({ formatted_address, ...orderItem }, method, card);
    } else if (!page && !user?.only_dinein)
      void dialogs.alert('', { kind: 'orderCompletedAlert', header: 'order-success' });
  }

  /** Nothing of this order goes into the next one. What another window has added meanwhile does. */
  private emptyCart(ordered: CartProduct[]) {
    const lines = this.state.now(state => state.cart.products) ?? [];
    const left = lines.filter(line => !ordered.some(({ cart_id }) => cart_id === line.cart_id));
    const { cartCustomOptionsActive, cartCustomOptions = [] } = this.state.currentStore() ?? {};
    const options = cartCustomOptionsActive ? cartCustomOptions : [];
    this.device.remove('cartCustomOptions', 'orderComments');
    this.method.change({ selectedPreorderDate: null });
    this.state.dispatch(
      left.length ? new cart.SetCartProducts(left) : new cart.ClearCart(),
      new ClearSelectedInvoice(),
      new SetOrderComments(null),
      new cart.SetCustomerActiveCoupons(null),
      new cart.ClearCartCustomerOptions(),
      new cart.ClearCartCustomOptionsSelection(),
      ...options.map(option => new cart.AddUpdateCustomOptionSelection(option)),
    );
  }

  /** The customer sees the order at once, whatever the channel does. */
  private list(order: Order) {
    const listed = this.state.now(({ pendingOrders }) =>
      pendingOrders.pendingOrders.some(one => one.order_id === order.order_id && one.store_id === order.store_id),
    );
    if (order.status && !listed)
      this.state.dispatch(new AddUpdateOrdersFromSocket(order), new UpdatePendingOrders(order));
  }

  private explain(answer: CreateOrderResponse | undefined) {
    this.reportFailure(answer ? answer.comment_id : 'create_order_failed_after_retry');
    const { dialogs } = this;
    const look = { header: 'errorMessages.alert' };
    if (!answer) return void dialogs.alert('errorMessages.sending-you-order-failed-please-try-again', look);

    // The cart may have become something that can't be had, or not at this price.
    this.state.dispatch(new cart.DisableFinalPriceSetTriggerFinalPriceTimestamp(`${Date.now()}`));
    if (answer.comment_id === 'the-selected-payment-method-is-must-connect-to-network') return this.showNetwork();
    if (answer.comment_id !== 'prompt_for_preorder') return void dialogs.alert(dialogs.reason(answer), look);
    [sendOrder, sendOrderPay].forEach(({ kind }) => dialogs.close(kind));
    void dialogs.open(failedOrder);
  }

  private reportFailure(comment?: string | null) {
    this.analytics.vlAnalyticsMessage('complete_order_failed', { comment });
  }
}

/** A table, or a meeting point, is chosen anew for each order. */
const isBoundToPlace = ({ deliveryMethodAddress: { orderPickup, dineIn, selectedAddress } }: AppState) =>
  !orderPickup && (!!dineIn || !!selectedAddress?.fixed_address_id);
