import { popup } from '../ui/dialogs';

/**
 * Starts the booking of the service in the cart. The customer chooses the staff member first, then day and hour, and
 * sees the summary last. The page that opens the popup removes the service afterwards.
 */
export const staffPopup = popup(
  'artistModalCss',
  () => import('./booking/select-artist').then(file => file.ReservationSelectArtistComponent),
  { shape: 'screen' },
);

/** Day and hour of a booking. */
export const dayPopup = popup(
  'reservation-select-date',
  () => import('./booking/select-date').then(file => file.ReservationSelectDateComponent),
  { shape: 'screen' },
);

/** Summary of a booking, with the button to send it. */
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

/** Lets the customer choose a coupon before choosing a service. */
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

/** The customer's points: summary and history. */
export const pointsAnalysisPopup = popup(
  'reservationPointsProfileModal',
  () => import('./points-profile').then(file => file.ReservationPointsProfileModalComponent),
  { size: [450, 700] },
);
