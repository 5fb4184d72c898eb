import { popup } from '../ui/dialogs';

/** Opening hours, which can also be opened as a page. The input `reservationAppStore` sets the store. */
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
