import type { Reservation } from '../core/records/reservation';

/**
 * Returns whether a reserved table or booked service is cancelled. For a service, the store may have cancelled only the
 * order.
 */
export const isCancelled = ({ res_status, order_status }: Pick<Reservation, 'res_status' | 'order_status'>) =>
  res_status === 'canceled' || res_status === 'rejected' || order_status === 'canceled';
