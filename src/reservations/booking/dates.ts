import { hoursToMilliseconds } from 'date-fns';
import { orderBy, partition } from 'es-toolkit';
import type { Reservation } from '../../core/records/reservation';
import type { AppState } from '../../core/store/root';
import { selectOrder } from '../../core/store/selectors';
import { isCancelled } from '../is-cancelled';

/** The customer's bookings, each with how the order stands that carries it. */
export const selectBookings = (state: AppState): Reservation[] | undefined =>
  state.reservations.reservations?.map(booking => {
    const order = selectOrder(booking)(state);
    return order ? { ...booking, order_status: order.status, order_timestamp: order.timestamp } : booking;
  });

/** A booking stays at hand for a day after its end, and for the hour that has begun by then. */
export const isFinished = (booking: Reservation, now: number) =>
  isCancelled(booking) || !(now - Number(booking.dateEnd ?? NaN) < hoursToMilliseconds(25));

/** What is to come begins with the next one, what is over with the last one. */
export function splitDates(bookings: readonly Reservation[], now: number) {
  const [finished, current] = partition([...bookings], booking => isFinished(booking, now));
  const start = ({ date }: Reservation) => Number(date);
  return { current: orderBy(current, [start], ['asc']), finished: orderBy(finished, [start], ['desc']) };
}

/** Booked, but the payment that it takes has not been made. */
export const isUnpaid = ({ res_status, order_status = 'pendingPayment' }: Reservation) =>
  res_status === 'pendingPayment' && order_status === 'pendingPayment';
