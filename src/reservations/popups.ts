import { popup } from '../ui/dialogs';

/**
 * With whom a service of the cart is booked; day, hour and booking follow from there. Whoever leaves it without a booking
 * leaves the service in the cart.
 */
export const staffModal = popup(
  'artistModalCss',
  () => import('./booking/staff').then(file => file.ReservationSelectArtistComponent),
  { shape: 'screen' },
);

/** On which day and at what hour. */
export const dayModal = popup(
  'reservation-select-date',
  () => import('./booking/day').then(file => file.ReservationSelectDateComponent),
  { shape: 'screen' },
);

/** The last look at a booking, which is sent from there. */
export const bookingCart = popup(
  'reservation-cart',
  () => import('./booking/cart').then(file => file.ReservationCartComponent),
  { shape: 'screen' },
);

export const bookingDetails = popup(
  'reservation-date-info',
  () => import('./booking/details').then(file => file.ReservationDateInfoComponent),
  { shape: 'screen' },
);
