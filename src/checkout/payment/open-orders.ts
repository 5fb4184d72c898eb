import type { Order, OrderStatus } from '../../core/records/order';
import { serverTime } from '../../core/server-time';
import type { AppState } from '../../core/store/root';
import { canBePaid } from './payable';

const activeStatuses: OrderStatus[] = ['processingPayment', 'pending', 'processing'];

/** Returns whether the store is working on the order, or the customer can still pay for it. */
export const isLive = (order: Order, now: number): boolean =>
  activeStatuses.includes(order.status) || canBePaid(order, now);

/**
 * Returns the customer's open order, so that the cart can remind them of it. Returns `undefined` for guests at a table
 * and in booking apps, where several open orders are normal.
 */
export const selectOpenOrder = ({ auth, groupApp, pendingOrders }: AppState, now = serverTime()): Order | undefined =>
  !auth.user || auth.user.only_dinein || groupApp.groupApp?.active_reservation_app
    ? undefined
    : pendingOrders.pendingOrders.find(order => isLive(order, now));

/** Translation keys of the texts that remind the customer of an open order, by its status. */
export const reminders: Partial<Record<OrderStatus, string>> = {
  pending: 'cart.there-is-a-pending-order',
  processing: 'cart.there-is-a-processing-order',
  processingPayment: 'cart.there-is-a-processing-payment-order',
  pendingPayment: 'cart.there-is-a-pending-payment-payment-order',
};
