import type { Reservation } from '../core/records/reservation';

/** Nobody will come, to the table or to the service, whose store may have cancelled only its order. */
export const isOff = ({ res_status, order_status }: Pick<Reservation, 'res_status' | 'order_status'>) =>
  res_status === 'canceled' || res_status === 'rejected' || order_status === 'canceled';
