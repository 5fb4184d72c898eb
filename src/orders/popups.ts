import { popup } from '../ui/dialogs';

export const orderDetails = popup(
  'app-order-item-details',
  () => import('./order-item-details').then(file => file.OrderItemDetailsComponent),
  { shape: 'page' },
);

export const orderTimeline = popup(
  'app-order-timeline-modal',
  () => import('./order-timeline').then(file => file.OrderTimelineModalComponent),
  { size: [360, 400], backdropDismiss: true },
);

/** Answers with the payment method that was picked for an order that still waits for its payment. */
export const selectPaymentMethod = popup(
  'selectPaymentMethodPopup',
  () => import('./select-payment-method').then(file => file.SelectPaymentMethodPopupComponent),
  { shape: 'window', backdropDismiss: true },
);
