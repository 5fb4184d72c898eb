import { omit, orderBy } from 'es-toolkit';
import { isPaidOnline } from '../src/checkout/payment/gateways';
import { isFree } from '../src/checkout/payment/payable';
import { fitsOrderType, losesDiscount, mayUseGateway } from '../src/checkout/payment/payment-rules';
import type { OrderKey, PaymentChangeRequest } from '../src/core/data/requests';
import type { UserEvent } from '../src/core/records/channel';
import type { Customer } from '../src/core/records/customer';
import type { Order, OrderStatus } from '../src/core/records/order';
import type { PaymentGatewayId } from '../src/core/records/payment';
import type { Store } from '../src/core/records/store';
import type { ApiCall, SignedInCall } from './call';
import { earnDraws } from './contests';
import { earnPoints } from './points';
import type { DemoState } from './state';
import { findStore } from './store-online';

export interface StoredOrder extends Order {
  customer_id: string;
  /** Points that the customer earns once the order is complete. */
  points?: number;
}

/** Functions and data for changing an order and notifying its customer. */
export type EventContext = Pick<ApiCall, 'state' | 'now' | 'sendEvent'>;

/** Returns the order without its products, for lists of orders and for events. */
const orderSummary = (order: StoredOrder): Order => omit(order, ['customer_id', 'products', 'points']);

export const ordersOf = ({ orders }: DemoState, { customer_id }: Customer) =>
  orderBy(
    orders.filter(order => order.customer_id === customer_id),
    [order => Number(order.timestamp)],
    ['desc'],
  );

export const orderSummaries = (state: DemoState, customer: Customer) => ordersOf(state, customer).map(orderSummary);

export const getUserOrders = ({ customer, state }: SignedInCall) => ({
  success: true,
  data: orderSummaries(state, customer),
});

export function getUserOrderDetails({ body, customer, state }: SignedInCall<OrderKey>) {
  const order = findOrder(ordersOf(state, customer), body);
  if (!order) return { success: false, comment_id: 'orders.order-rating-modal.order_not_exists' };
  return { success: true, data: omit(order, ['customer_id', 'points']) };
}

/** Changes the payment method of an unpaid order, if the store offers the new method to this customer. */
export function changeOrderPaymentMethod({
  body,
  customer,
  state,
  now,
  sendEvent,
}: SignedInCall<PaymentChangeRequest>) {
  const { selectedPaymentMethodID } = body;
  const order = findOrder(ordersOf(state, customer), body);
  if (!order) return { success: false, comment_id: 'orders.order-rating-modal.order_not_exists' };
  const store = findStore(order.store_id);
  const gateway = store?.paymentGateways?.[selectedPaymentMethodID];
  const isAllowed = mayUseGateway(selectedPaymentMethodID, gateway, customer) && fitsOrderType(gateway, order);
  const isAccepted = isFree(order.grand_total) || (isAllowed && !losesDiscount(selectedPaymentMethodID, order));
  if (order.status !== 'pendingPayment' || !isAccepted) return { success: false, comment_id: 'general_error' };

  if (requiresStoreWifi(selectedPaymentMethodID, store))
    return { success: false, comment_id: 'must-connect-to-network' };
  changeOrder({ state, now, sendEvent }, order, {
    selectedPaymentMethodID,
    status: initialStatus(selectedPaymentMethodID),
  });
  return { success: true };
}

/** Checks whether a payment requires the store's Wi-Fi, because its card reader is reachable only there. */
export const requiresStoreWifi = (id: PaymentGatewayId, store: Store | undefined) =>
  id === 'mobilePOS' && !!store?.storeWifiNetworkName;

/** Returns the first status of an order. Orders with online payment reach the store only after the payment. */
export const initialStatus = (id: PaymentGatewayId): OrderStatus => (isPaidOnline(id) ? 'pendingPayment' : 'pending');

export const findOrder = <O extends Order>(orders: O[], { order_id, store_id }: OrderKey) =>
  orders.find(order => order.order_id === order_id && order.store_id === store_id);

/** Stores a new order and sends it to the customer. */
export function storeOrder(
  context: EventContext,
  order: Omit<StoredOrder, 'order_id' | 'timestamp'> & Partial<Order>,
): StoredOrder {
  const { state, now } = context;
  const storedOrder = { order_id: `${1001 + state.orders.length}`, timestamp: now, updated_timestamp: now, ...order };
  state.orders.push(storedOrder);
  sendOrderEvent(context, storedOrder);
  return storedOrder;
}

/** Changes an order and its reservation, and notifies the customer. Completed orders earn points and raffle entries. */
export function changeOrder(context: EventContext, order: StoredOrder, changes: Partial<Order>) {
  const isCompleted = order.status !== 'complete' && changes.status === 'complete';
  Object.assign(order, { updated_timestamp: context.now }, changes);
  if (isCompleted) {
    earnPoints(context, order);
    earnDraws(context, order);
  }
  sendOrderEvent(context, order);
  const reservation = context.state.reservations.find(({ res_id }) => res_id === order.reservation_id);
  if (!reservation || !changes.status) return;
  Object.assign(reservation, { res_status: changes.status, updated_timestamp: context.now });
  sendEventToOwner(context, reservation, { event: 'reservation-updated', data: reservation });
}

const sendOrderEvent = (context: EventContext, order: StoredOrder) =>
  sendEventToOwner(context, order, { event: 'order', order: orderSummary(order) });

/** Sends an event to the customer of an order or a reservation. */
export function sendEventToOwner(
  { state, sendEvent }: EventContext,
  { customer_id }: { customer_id: string },
  event: UserEvent,
) {
  const customer = [...state.customers.values()].find(candidate => candidate.customer_id === customer_id);
  if (customer) sendEvent(customer, event);
}
