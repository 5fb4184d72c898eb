/** Where a store's services are. */
export const catalogPath = '/reservationSystem/reservation-catalog';
