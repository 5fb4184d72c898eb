import type { Order, OrderStatus } from '../core/records/order';

const minute = 60_000;

/** An unpaid order can be paid for a little more than half an hour; then the store gives it up. */
export const canBePaid = ({ status, timestamp }: Order, now: number): boolean =>
  status === 'pendingPayment' && now - Number(timestamp) < 36 * minute;

const underWay: OrderStatus[] = ['processingPayment', 'pending', 'processing'];

/** Something is still to come of it. */
export const isLive = (order: Order, now: number): boolean => underWay.includes(order.status) || canBePaid(order, now);
