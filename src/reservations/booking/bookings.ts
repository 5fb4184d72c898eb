import { hoursToMilliseconds } from 'date-fns';
import { orderBy, partition } from 'es-toolkit';
import type { Reservation } from '../../core/records/reservation';
import type { AppState } from '../../core/store/root';
import { selectOrder } from '../../core/store/selectors';
import { isCancelled } from '../is-cancelled';

/** Returns the customer's bookings, each with status, time and payment of the order that belongs to it. */
export const selectBookings = (state: AppState): Reservation[] | undefined =>
  state.reservations.reservations?.map(booking => {
    const order = selectOrder(booking)(state);
    if (!order) return booking;
    const payment_id = order.payment_id || booking.payment_id;
    return { ...booking, order_status: order.status, order_timestamp: order.timestamp, payment_id };
  });

/**
 * Returns whether a booking is cancelled, or ended at least 25 hours ago. Bookings without an end count as finished.
 */
export const isFinished = (booking: Reservation, now: number) =>
  isCancelled(booking) || !(now - Number(booking.dateEnd ?? NaN) < hoursToMilliseconds(25));

/** Splits bookings into current and finished ones. The next current booking and the latest finished one come first. */
export function splitBookings(bookings: readonly Reservation[], now: number) {
  const [finished, current] = partition([...bookings], booking => isFinished(booking, now));
  const start = ({ date }: Reservation) => Number(date);
  return { current: orderBy(current, [start], ['asc']), finished: orderBy(finished, [start], ['desc']) };
}

/** Returns whether a booking still lacks a required payment. */
export const isUnpaid = ({ res_status, order_status = 'pendingPayment' }: Reservation) =>
  res_status === 'pendingPayment' && order_status === 'pendingPayment';
