import { popup } from '../ui/dialogs';

/** These two pages also open as popups. `reservationAppStore` sets the store of the schedule. */
export const storeSchedulePopup = popup(
  'app-store-schedule',
  () => import('./store-schedule').then(file => file.StoreSchedulePage),
  { shape: 'screen' },
);

export const paymentTermsPopup = popup(
  'app-payment-terms',
  () => import('./payment-terms').then(file => file.PaymentTermsPage),
  { shape: 'screen' },
);

export const ratingDetailsPopup = popup(
  'app-rating-details',
  () => import('./rating-details').then(file => file.RatingDetailsComponent),
  { size: [450, 700] },
);

export const editPicturePopup = popup(
  'app-edit-profile-image-modal',
  () => import('./edit-profile-image').then(file => file.EditProfileImageModalComponent),
  { size: [1000, 800] },
);
