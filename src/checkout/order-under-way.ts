import type { Order, OrderUnderWay } from '../core/records/order';
import type { AppState } from '../core/store/root';
import { buildOrderRequest } from './order-request';

/** What the customer has ordered before; nothing while that isn't known. */
export const earlierOrders = ({ orders, auth }: AppState): Order[] | null => orders.ordersArray ?? auth.customerOrders;

/** The order as it stands now, with all that is needed to see it to its end; nothing while it can't be sent. */
export function orderToSend(state: AppState): OrderUnderWay | undefined {
  const request = buildOrderRequest(state, state.groupApp.groupApp?.active_reservation_app ? 'reservation' : 'order');
  if (!request?.cart.length || !state.auth.user) return undefined;
  const known = earlierOrders(state);
  const there = known && [...known, ...state.pendingOrders.pendingOrders];
  return {
    request,
    customer_id: state.auth.user.customer_id,
    grand_total: state.cartPrices.cartPrices?.grand_total ?? '',
    earlier: there?.filter(({ store_id }) => store_id === request.store_id).map(({ order_id }) => order_id) ?? null,
    posts: 0,
    sent_at: 0,
  };
}

/**
 * The order that the server has made of a request, as far as can be told from its customer's list: the one that wasn't
 * there before. Who didn't know the list then can't tell now. The server may have written down another way to pay.
 */
export const madeOf = (
  { request, customer_id, grand_total, earlier }: OrderUnderWay,
  { auth, orders, pendingOrders }: AppState,
): Order | undefined =>
  auth.user?.customer_id === customer_id
    ? [...pendingOrders.pendingOrders, ...(orders.ordersArray ?? [])].find(
        order =>
          earlier?.includes(order.order_id) === false &&
          order.store_id === request.store_id &&
          Number(order.grand_total) === Number(grand_total),
      )
    : undefined;
