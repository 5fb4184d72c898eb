import type { Order, OrderStatus } from '../../core/records/order';
import { serverTime } from '../../core/server-time';
import type { AppState } from '../../core/store/root';
import { canBePaid } from './payable';

const activeStatuses: OrderStatus[] = ['processingPayment', 'pending', 'processing'];

/** Under way, or still to be paid. */
export const isLive = (order: Order, now: number): boolean =>
  activeStatuses.includes(order.status) || canBePaid(order, now);

/**
 * The order that a customer should know of before they make another. A guest at a table orders as they like, and
 * services can be booked side by side.
 */
export const selectOpenOrder = ({ auth, groupApp, pendingOrders }: AppState, now = serverTime()): Order | undefined =>
  !auth.user || auth.user.only_dinein || groupApp.groupApp?.active_reservation_app
    ? undefined
    : pendingOrders.pendingOrders.find(order => isLive(order, now));

/** What the customer is told of it. */
export const reminders: Partial<Record<OrderStatus, string>> = {
  pending: 'cart.there-is-a-pending-order',
  processing: 'cart.there-is-a-processing-order',
  processingPayment: 'cart.there-is-a-processing-payment-order',
  pendingPayment: 'cart.there-is-a-pending-payment-payment-order',
};
