import { popup } from '../ui/dialogs';
import { FullscreenImagePopupComponent } from '../ui/fullscreen-image';

export const orderDetailsPopup = popup(
  'app-order-item-details',
  () => import('./order-item-details').then(file => file.OrderItemDetailsComponent),
  { shape: 'page' },
);

export const orderTimelinePopup = popup(
  'app-order-timeline-modal',
  () => import('./order-timeline').then(file => file.OrderTimelineModalComponent),
  { size: [360, 400], backdropDismiss: true },
);

/** Resolves with the payment method that the customer selected for an unpaid order. */
export const selectPaymentMethodPopup = popup(
  'selectPaymentMethodPopup',
  () => import('./select-payment-method').then(file => file.SelectPaymentMethodPopupComponent),
  { shape: 'window', backdropDismiss: true },
);

/** Thanks a guest who has used a table's account. Not lazy, because it must appear even without a connection. */
export const thanksPopup = popup('fullscreen-image-popup-lottie', async () => FullscreenImagePopupComponent, {
  shape: 'window',
  dim: 0.95,
});

/** Resolves with the questions and answers once the review is sent. */
export const orderReviewPopup = popup(
  'app-order-rating-modal',
  () => import('./order-rating').then(file => file.OrderRatingModalComponent),
  { shape: 'page', size: [500, 700] },
);

export const notificationsPopup = popup(
  'customerPrefsModal',
  () => import('./customer-preferences').then(file => file.CustomerPreferencesModalComponent),
  { size: [450, 450], dim: 0.65, backdropDismiss: true },
);

/** Resolves with "yes" if the customer wants to rate the app. */
export const appRatingPopup = popup('rateAppModal', () =>
  import('./app-rating').then(file => file.AppRatingModalComponent),
);
