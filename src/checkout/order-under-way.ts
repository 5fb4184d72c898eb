import type { Order, OrderUnderWay } from '../core/records/order';
import type { AppState } from '../core/store/root';
import { buildOrderRequest } from './order-request';

/** The order as it stands now, with all that is needed to see it to its end; nothing while it can't be sent. */
export function orderToSend(state: AppState): OrderUnderWay | undefined {
  const request = buildOrderRequest(state);
  if (!request?.cart.length || !state.auth.user) return undefined;
  const known = state.orders.ordersArray ?? state.auth.customerOrders;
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
 * The order that the server has made of a request, as far as can be told from its list: the one that wasn't there
 * before. Who didn't know the list then can't tell now.
 */
export const madeOf = (
  { request, grand_total, earlier }: OrderUnderWay,
  { pendingOrders }: AppState,
): Order | undefined =>
  pendingOrders.pendingOrders.find(
    order =>
      earlier?.includes(order.order_id) === false &&
      order.store_id === request.store_id &&
      order.selectedPaymentMethodID === request.selectedPaymentMethodID &&
      Number(order.grand_total) === Number(grand_total),
  );
