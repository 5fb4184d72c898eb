import type { Order } from '../../core/records/order';
import type { Reservation } from '../../core/records/reservation';
import type { Amount } from '../../core/records/scalars';
import type { AppState } from '../../core/store/root';
import { selectOrder } from '../../core/store/selectors';

const minute = 60_000;

/** An unpaid order can be paid for a little more than half an hour; then the store gives it up. */
export const canBePaid = ({ status, timestamp }: Pick<Order, 'status' | 'timestamp'>, now: number): boolean =>
  status === 'pendingPayment' && now - Number(timestamp) < 36 * minute;

/**
 * A table, or an appointment, that is over need not be paid any more. The latter is paid with the order that carries
 * it.
 */
export const canBePaidAhead = (
  { res_status, date, dateEnd = date, order_status = 'pendingPayment', order_timestamp }: Reservation,
  now: number,
): boolean =>
  res_status === 'pendingPayment' &&
  Number(dateEnd) > now &&
  canBePaid({ status: order_status, timestamp: order_timestamp ?? now }, now);

/** What is paid for. A table goes by its `res_id`. */
export interface PaymentTarget {
  type: 'order' | 'reservation';
  order_id?: string;
  store_id: string;
}

export const paymentTargetOf = ({ res_id, store_id }: Reservation): PaymentTarget => ({
  type: 'reservation',
  order_id: res_id,
  store_id,
});

export const tooLate = 'payments.too-late';

/** Why something can't be paid, or not any more. Nothing speaks against what isn't known yet. */
export function paymentProblem(target: PaymentTarget, state: AppState, now: number): string | undefined {
  const order = target.type === 'order' ? selectOrder(target)(state) : undefined;
  const reservation = target.type === 'reservation' ? selectReservation(target)(state) : undefined;
  if ((!order && !reservation) || (order && canBePaid(order, now)) || (reservation && canBePaidAhead(reservation, now)))
    return undefined;
  return (order?.status ?? reservation?.res_status) === 'pendingPayment' ? tooLate : 'payments.nothing-left';
}

const selectReservation =
  ({ order_id, store_id }: PaymentTarget) =>
  ({ reservations }: AppState) =>
    reservations.reservations?.find(
      reservation => reservation.res_id === order_id && reservation.store_id === store_id,
    );

/** No bank takes a payment of nothing. */
export const isFree = (total: Amount | null | undefined): boolean => !!total?.toString().trim() && Number(total) === 0;
