import type { Reservation } from '../core/records/reservation';

/**
 * Returns whether a table reservation or a booking is cancelled. Also checks the order of a booking, because some
 * stores cancel only the order.
 */
export const isCancelled = ({ res_status, order_status }: Pick<Reservation, 'res_status' | 'order_status'>) =>
  res_status === 'canceled' || res_status === 'rejected' || order_status === 'canceled';
