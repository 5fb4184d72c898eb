import type { ReservationStatus } from '../../core/records/reservation';

/** The theme only has colours for the status of orders; these reservation statuses use the colour of a similar one. */
const colours: Partial<Record<ReservationStatus, ReservationStatus>> = { accepted: 'complete', rejected: 'canceled' };

export const reservationColour = (status: ReservationStatus = 'pending') => colours[status] ?? status;
