import { popup } from '../ui/dialogs';

/**
 * With whom a service of the cart is booked; day, hour and booking follow from there. Left without a booking, it leaves
 * the service in the cart.
 */
export const staffPopup = popup(
  'artistModalCss',
  () => import('./booking/select-artist').then(file => file.ReservationSelectArtistComponent),
  { shape: 'screen' },
);

/** On which day and at what hour. */
export const dayPopup = popup(
  'reservation-select-date',
  () => import('./booking/select-date').then(file => file.ReservationSelectDateComponent),
  { shape: 'screen' },
);

/** The last look at a booking, which is sent from there. */
export const bookingCartPopup = popup(
  'reservation-cart',
  () => import('./booking/cart').then(file => file.ReservationCartComponent),
  { shape: 'screen' },
);

export const bookingDetailsPopup = popup(
  'reservation-date-info',
  () => import('./booking/date-info').then(file => file.ReservationDateInfoComponent),
  { shape: 'screen' },
);

/** The customer picks a coupon before a service. */
export const couponPickerPopup = popup(
  'app-reservation-coupons-selection-modal',
  () => import('./booking/coupons-selection').then(file => file.ReservationCouponsSelectionModalComponent),
  { shape: 'screen', backdropDismiss: true },
);

export const userInfoPopup = popup('app-user-info', () => import('./user-info').then(file => file.UserInfoComponent), {
  shape: 'screen',
});

export const groupInfoPopup = popup(
  'app-group-info',
  () => import('./group-info').then(file => file.GroupInfoComponent),
  {
    shape: 'screen',
  },
);

/** What has become of the customer's points. */
export const pointsAnalysisPopup = popup(
  'reservationPointsProfileModal',
  () => import('./points-profile').then(file => file.ReservationPointsProfileModalComponent),
  { size: [450, 700] },
);
