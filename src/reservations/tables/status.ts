import type { ReservationStatus } from '../../core/records/reservation';

/** The theme has a colour for each status of an order; those of a reservation borrow theirs. */
const colours: Partial<Record<ReservationStatus, ReservationStatus>> = { accepted: 'complete', rejected: 'canceled' };

export const reservationColour = (status: ReservationStatus = 'pending') => colours[status] ?? status;
