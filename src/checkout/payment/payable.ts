import type { Order } from '../../core/records/order';
import type { Reservation } from '../../core/records/reservation';
import type { Amount } from '../../core/records/scalars';
import type { AppState } from '../../core/store/root';
import { selectOrder } from '../../core/store/selectors';

const minute = 60_000;

/** Returns whether the order can be paid now. Stores cancel unpaid orders after 36 minutes. */
export const canBePaid = ({ status, timestamp }: Pick<Order, 'status' | 'timestamp'>, now: number): boolean =>
  status === 'pendingPayment' && now - Number(timestamp) < 36 * minute;

/** Returns whether a reservation can be paid now. If it belongs to an order, the order must be payable, too. */
export const canReservationBePaid = (
  { res_status, date, dateEnd = date, order_status = 'pendingPayment', order_timestamp }: Reservation,
  now: number,
): boolean =>
  res_status === 'pendingPayment' &&
  Number(dateEnd) > now &&
  canBePaid({ status: order_status, timestamp: order_timestamp ?? now }, now);

/** An order or reservation to be paid. For a reservation, `order_id` holds its `res_id`. */
export interface Payable {
  type: 'order' | 'reservation';
  order_id?: string;
  store_id: string;
}

/** Copies only the ids, because orders from servers can have a `type` of their own, such as "delivery". */
export const asPayable = (type: Payable['type'], { order_id, store_id }: Omit<Payable, 'type'>): Payable => ({
  type,
  order_id,
  store_id,
});

export const payableOf = ({ res_id, store_id }: Reservation): Payable =>
  asPayable('reservation', { order_id: res_id, store_id });

export const tooLateText = 'payments.too-late';

/** Returns why an order or reservation can't be paid; `undefined` if it can, or if the state doesn't contain it yet. */
export function paymentProblem(payable: Payable, state: AppState, now: number): string | undefined {
  const order = payable.type === 'order' ? selectOrder(payable)(state) : undefined;
  const reservation = payable.type === 'reservation' ? selectReservation(payable)(state) : undefined;
  if (
    (!order && !reservation) ||
    (order && canBePaid(order, now)) ||
    (reservation && canReservationBePaid(reservation, now))
  )
    return undefined;
  return (order?.status ?? reservation?.res_status) === 'pendingPayment' ? tooLateText : 'payments.nothing-left';
}

const selectReservation =
  ({ order_id, store_id }: Payable) =>
  ({ reservations }: AppState) =>
    reservations.reservations?.find(
      reservation => reservation.res_id === order_id && reservation.store_id === store_id,
    );

/** Returns whether the total is known and zero. Banks reject payments of zero. */
export const isFree = (total: Amount | null | undefined): boolean => !!total?.toString().trim() && Number(total) === 0;
