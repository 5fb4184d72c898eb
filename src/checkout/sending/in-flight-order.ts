import { isNotNil, omit, pickBy } from 'es-toolkit';
import type { Order, OrderRequest, InFlightOrder } from '../../core/records/order';
import type { CartProduct } from '../../core/records/product';
import { serverTime } from '../../core/server-time';
import type { AppState } from '../../core/store/root';
import { cartIndex } from '../../products/cart-lines/cart-lines';
import { isPaidOnline } from '../payment/gateways';
import { isLive } from '../payment/open-orders';
import { isFree } from '../payment/payable';
import { buildOrderRequest } from './order-request';

/** Returns the customer's earlier orders; `null` while they are unknown. */
export const selectEarlierOrders = ({ orders, auth }: AppState): Order[] | null =>
  orders.ordersArray ?? auth.customerOrders;

/**
 * Returns the order in the cart, with data to recognise it in the customer's list of orders; `undefined` if the order
 * can't be sent.
 */
export function orderToSend(state: AppState): InFlightOrder | undefined {
  const request = buildOrderRequest(state, state.groupApp.groupApp?.active_reservation_app ? 'reservation' : 'order');
  if (!request?.cart.length || !state.auth.user) return undefined;
  const earlierOrders = selectEarlierOrders(state);
  const knownOrders = earlierOrders && [...earlierOrders, ...state.pendingOrders.pendingOrders];
  return {
    request,
    customer_id: state.auth.user.customer_id,
    grand_total: state.cartPrices.cartPrices?.grand_total ?? '',
    earlier:
      knownOrders?.filter(({ store_id }) => store_id === request.store_id).map(({ order_id }) => order_id) ?? null,
    posts: 0,
    sent_at: Date.now(),
  };
}

/**
 * Returns the created order for the customer's list. The response may contain only the ids and the total, so the other
 * fields come from the request.
 */
export function createdOrder(
  orderItem: Partial<Order> | undefined,
  { request, grand_total }: Pick<InFlightOrder, 'request' | 'grand_total'>,
): Order {
  const details = { ...omit(request, ['cart']), grand_total, timestamp: serverTime() };
  const order = { ...details, ...pickBy({ ...orderItem }, isNotNil) } as Order;
  const isUnpaid = isPaidOnline(order.selectedPaymentMethodID) && !isFree(order.grand_total);
  return { ...order, status: order.status ?? (isUnpaid ? 'pendingPayment' : 'pending') };
}

/**
 * Returns whether an order was made after the request, with two minutes of tolerance for the device's clock. Even
 * complete orders count, because some stores accept and complete orders automatically.
 */
const isMadeSince = ({ status, timestamp }: Order, sent_at: number) =>
  status !== 'canceled' && Number(timestamp) > sent_at - 2 * 60_000;

/**
 * Returns the customer's orders that may be the result of a request: new orders with the same store and total. The
 * payment method may differ, because the server may change it. Empty if the list before the request is unknown, because
 * new orders can't be recognised then.
 */
export function candidatesFor(
  { request, customer_id, grand_total, earlier, sent_at }: InFlightOrder,
  { auth, orders, pendingOrders }: AppState,
): Order[] {
  if (auth.user?.customer_id !== customer_id || !earlier) return [];
  return [...pendingOrders.pendingOrders, ...(orders.ordersArray ?? [])].filter(
    order =>
      !earlier.includes(order.order_id) &&
      (isLive(order, serverTime()) || isMadeSince(order, sent_at)) &&
      order.store_id === request.store_id &&
      Number(order.grand_total) === Number(grand_total),
  );
}

/** Returns whether an order contains all requested products, even if its lines are split differently. */
export function containsAll(orderedProducts: CartProduct[], { cart }: OrderRequest): boolean {
  const { units } = cartIndex(orderedProducts);
  return [...cartIndex(cart).units].every(([product_id, count]) => units.get(product_id) === count);
}
