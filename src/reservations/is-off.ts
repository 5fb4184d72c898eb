import type { Reservation } from '../core/records/reservation';

/** Nobody will come, to the table or to the service. */
export const isOff = ({ res_status }: Pick<Reservation, 'res_status'>) =>
  res_status === 'canceled' || res_status === 'rejected';
