/** Path of the page with a store's services. */
export const catalogPath = '/reservationSystem/reservation-catalog';
