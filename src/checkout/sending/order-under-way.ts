import type { Order, OrderRequest, InFlightOrder } from '../../core/records/order';
import type { CartProduct } from '../../core/records/product';
import { serverTime } from '../../core/server-time';
import type { AppState } from '../../core/store/root';
import { cartIndex } from '../../products/cart-lines/cart-lines';
import { isLive } from '../payment/open-orders';
import { buildOrderRequest } from './order-request';

/** What the customer has ordered before; nothing while that isn't known. */
export const selectEarlierOrders = ({ orders, auth }: AppState): Order[] | null =>
  orders.ordersArray ?? auth.customerOrders;

/** The order as it stands now, with all that is needed to see it to its end; nothing while it can't be sent. */
export function orderToSend(state: AppState): InFlightOrder | undefined {
  const request = buildOrderRequest(state, state.groupApp.groupApp?.active_reservation_app ? 'reservation' : 'order');
  if (!request?.cart.length || !state.auth.user) return undefined;
  const earlierOrders = selectEarlierOrders(state);
  const existing = earlierOrders && [...earlierOrders, ...state.pendingOrders.pendingOrders];
  return {
    request,
    customer_id: state.auth.user.customer_id,
    grand_total: state.cartPrices.cartPrices?.grand_total ?? '',
    earlier: existing?.filter(({ store_id }) => store_id === request.store_id).map(({ order_id }) => order_id) ?? null,
    posts: 0,
    sent_at: Date.now(),
  };
}

/** A store may have accepted an order, which is all it takes to complete it, before the app hears that it was made. */
const isMadeSince = ({ status, timestamp }: Order, sent_at: number) =>
  status !== 'canceled' && Number(timestamp) > sent_at - 2 * 60_000;

/**
 * Orders of the customer's list that may have come of a request: those that weren't there before, and are open or newer
 * than it, since not every list tells of older ones. Without a list from before, it can't be told which are new. The
 * server may have written down another way to pay.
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

/** Whether everything that was asked for is in an order, in whatever lines. */
export function containsAll(ordered: CartProduct[], { cart }: OrderRequest): boolean {
  const { units } = cartIndex(ordered);
  return [...cartIndex(cart).units].every(([product_id, count]) => units.get(product_id) === count);
}
