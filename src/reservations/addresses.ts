/** Where a store's services are. */
export const catalogAddress = '/reservationSystem/reservation-catalog';
