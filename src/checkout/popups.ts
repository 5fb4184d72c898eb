import { popup } from '../ui/dialogs';

/** Shows name and password of the store's Wi-Fi. Some payment methods are only for customers in this network. */
export const mustConnectNetworkInfoPopup = popup(
  'must-connect-network-info-modal',
  () => import('./sending/must-connect-network-info').then(file => file.MustConnectNetworkInfoModalComponent),
  { size: [320, 500] },
);

/** Loads a popup together with `sendingOrderPopup`, which must open even if the connection is lost by then. */
const withSendingPopup = <T>(file: Promise<T>) =>
  Promise.all([file, import('./sending/sending-order')]).then(([file]) => file);

/** Summary of an order that is paid in person. Sends the order. */
export const sendOrderPopup = popup(
  'sendOrderModal',
  () => withSendingPopup(import('./sending/send-order')).then(file => file.SendOrderPopupComponent),
  { size: [320, 600] },
);

/** Summary of an order that is paid online. Resolves with "continue" if the customer wants to pay. */
export const sendOrderAndPayInfoPopup = popup(
  'sendOrderAndPayInfoModal',
  () => import('./sending/send-order').then(file => file.SendOrderPopupComponent),
  { size: [320, 600] },
);

/** Lets the customer select a card and pay, for the order in the cart or an existing unpaid order. */
export const sendOrderPayPopup = popup(
  'sendOrderAndPayModal',
  () => withSendingPopup(import('./sending/send-order-pay')).then(file => file.SendOrderPayPopupComponent),
  { size: [320, 420] },
);

/** Blocks the app while an order is being sent. */
export const sendingOrderPopup = popup(
  'sendingOrder',
  () => import('./sending/sending-order').then(file => file.SendingOrderComponent),
  { size: [280, 300], persistent: true, keepOnSignOut: true },
);

/**
 * Confirms a new booking and offers to book another service. With `reservationForEdit`, offers to cancel that booking
 * instead.
 */
export const extendBookingPopup = popup(
  'extendModal',
  () => import('../reservations/booking/extend').then(file => file.ExtendModalComponent),
  { size: [400, 600], dim: 0.4 },
);

export const billingInfoPopup = popup(
  'billingInfoPopupCss',
  () => import('./payment/billing-info').then(file => file.BillingInfoComponent),
  { size: [320, 600] },
);

export const billingInfoVerifyPopup = popup(
  'billingInfoVerifyModal',
  () => import('./payment/billing-info-verify').then(file => file.BillingInfoVerifyComponent),
  { size: [320, 600] },
);

/** Lets the customer select the gateway that saves a new card. Resolves with that gateway. */
export const cardGatewayPopup = popup(
  'selectPaymentGatewayForTokenizationPopup',
  () => import('./payment/select-card-gateway').then(file => file.SelectPaymentGatewayTokenizationComponent),
  { size: [310, 600] },
);

export const paymentFramePopup = popup('gatewayFrame', () =>
  import('./payment/payment-frame').then(file => file.PaymentFrameComponent),
);
