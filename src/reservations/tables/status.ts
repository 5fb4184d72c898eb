import type { ReservationStatus } from '../../core/records/reservation';

/** Reservation statuses that use the colour of a similar order status, because the theme has no colours for them. */
const similarOrderStatus: Partial<Record<ReservationStatus, ReservationStatus>> = {
  accepted: 'complete',
  rejected: 'canceled',
};

export const reservationColour = (status: ReservationStatus = 'pending') => similarOrderStatus[status] ?? status;
