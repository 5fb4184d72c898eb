import { omit, orderBy } from 'es-toolkit';
import { isPaidOnline } from '../src/checkout/payment/gateways';
import { isFree } from '../src/checkout/payment/payable';
import { fitsOrderKind, losesDiscount, mayUseGateway } from '../src/checkout/payment/payment-rules';
import type { OrderKey, PaymentChangeRequest } from '../src/core/data/requests';
import type { UserEvent } from '../src/core/records/channel';
import type { Customer } from '../src/core/records/customer';
import type { Order, OrderStatus } from '../src/core/records/order';
import type { PaymentGatewayId } from '../src/core/records/payment';
import type { Store } from '../src/core/records/store';
import type { Call, SignedCall } from './call';
import { earnDraws } from './contests';
import { earnPoints } from './points';
import type { DemoState } from './state';
import { findStore } from './store-online';

export interface KeptOrder extends Order {
  customer_id: string;
  /** Points that the customer earns once the order is complete. */
  points?: number;
}

/** Context for changing data and sending events to customers. */
export type Office = Pick<Call, 'state' | 'now' | 'tell'>;

/** Returns the order as in lists and events. Its products are only in the response of `getUserOrderDetails`. */
export const summary = (order: KeptOrder): Order => omit(order, ['customer_id', 'products', 'points']);

export const ownOrders = ({ orders }: DemoState, { customer_id }: Customer) =>
  orderBy(
    orders.filter(order => order.customer_id === customer_id),
    [order => Number(order.timestamp)],
    ['desc'],
  );

export const orderList = (state: DemoState, customer: Customer) => ownOrders(state, customer).map(summary);

export const getUserOrders = ({ customer, state }: SignedCall) => ({ success: true, data: orderList(state, customer) });

export function getUserOrderDetails({ body, customer, state }: SignedCall<OrderKey>) {
  const order = findOrder(ownOrders(state, customer), body);
  if (!order) return { success: false, comment_id: 'orders.order-rating-modal.order_not_exists' };
  return { success: true, data: omit(order, ['customer_id', 'points']) };
}

/** Changes the payment method of an unpaid order, if the store offers the new method to this customer. */
export function changeOrderPaymentMethod({ body, customer, state, now, tell }: SignedCall<PaymentChangeRequest>) {
  const { selectedPaymentMethodID } = body;
  const order = findOrder(ownOrders(state, customer), body);
  if (!order) return { success: false, comment_id: 'orders.order-rating-modal.order_not_exists' };
  const store = findStore(order.store_id);
  const gateway = store?.paymentGateways?.[selectedPaymentMethodID];
  const offered = mayUseGateway(selectedPaymentMethodID, gateway, customer) && fitsOrderKind(gateway, order);
  const agreed = isFree(order.grand_total) || (offered && !losesDiscount(selectedPaymentMethodID, order));
  if (order.status !== 'pendingPayment' || !agreed) return { success: false, comment_id: 'general_error' };

  if (wantsNetwork(selectedPaymentMethodID, store)) return { success: false, comment_id: 'must-connect-to-network' };
  changeOrder({ state, now, tell }, order, { selectedPaymentMethodID, status: firstStatus(selectedPaymentMethodID) });
  return { success: true };
}

/** Checks whether a payment requires the store's Wi-Fi, because its card reader is reachable only there. */
export const wantsNetwork = (id: PaymentGatewayId, store: Store | undefined) =>
  id === 'mobilePOS' && !!store?.storeWifiNetworkName;

/** Returns the first status of an order. The store receives an order that is paid online only after the payment. */
export const firstStatus = (id: PaymentGatewayId): OrderStatus => (isPaidOnline(id) ? 'pendingPayment' : 'pending');

export const findOrder = <O extends Order>(orders: O[], { order_id, store_id }: OrderKey) =>
  orders.find(order => order.order_id === order_id && order.store_id === store_id);

/** Stores a new order and sends it to the customer. */
export function keepOrder(
  office: Office,
  order: Omit<KeptOrder, 'order_id' | 'timestamp'> & Partial<Order>,
): KeptOrder {
  const { state, now } = office;
  const kept = { order_id: `${1001 + state.orders.length}`, timestamp: now, updated_timestamp: now, ...order };
  state.orders.push(kept);
  tellOf(office, kept);
  return kept;
}

/**
 * Changes an order and its reservation, and sends both to the customer. Completed orders earn points and raffle
 * entries.
 */
export function changeOrder(office: Office, order: KeptOrder, changes: Partial<Order>) {
  const done = order.status !== 'complete' && changes.status === 'complete';
  Object.assign(order, { updated_timestamp: office.now }, changes);
  if (done) {
    earnPoints(office, order);
    earnDraws(office, order);
  }
  tellOf(office, order);
  const booked = office.state.reservations.find(({ res_id }) => res_id === order.reservation_id);
  if (!booked || !changes.status) return;
  Object.assign(booked, { res_status: changes.status, updated_timestamp: office.now });
  tellOwner(office, booked, { event: 'reservation-updated', data: booked });
}

const tellOf = (office: Office, order: KeptOrder) =>
  tellOwner(office, order, { event: 'order', order: summary(order) });

/** Sends an event to the customer of an order or a reservation. */
export function tellOwner({ state, tell }: Office, { customer_id }: { customer_id: string }, event: UserEvent) {
  const customer = [...state.customers.values()].find(one => one.customer_id === customer_id);
  if (customer) tell(customer, event);
}
