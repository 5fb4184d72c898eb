import { popup } from '../ui/dialogs';

/** Some payment methods work in the store's own network only. */
export const mustConnectNetworkInfoPopup = popup(
  'must-connect-network-info-modal',
  () => import('./sending/must-connect-network-info').then(file => file.MustConnectNetworkInfoModalComponent),
  { size: [320, 500] },
);

/** What covers the page while an order is on its way must be at hand by then: the connection may be gone. */
const withCover = <T>(file: Promise<T>) =>
  Promise.all([file, import('./sending/sending-order')]).then(([file]) => file);

/** The last look at an order that is paid at the door, the counter or the table. */
export const sendOrderPopup = popup(
  'sendOrderModal',
  () => withCover(import('./sending/send-order')).then(file => file.SendOrderPopupComponent),
  { size: [320, 500] },
);

/** The last look at one that is paid online; answers "continue". */
export const sendOrderAndPayInfoPopup = popup(
  'sendOrderAndPayInfoModal',
  () => import('./sending/send-order').then(file => file.SendOrderPopupComponent),
  { size: [320, 550] },
);

/** Which card pays: for the cart, or for an order that has not been paid yet. */
export const sendOrderPayPopup = popup(
  'sendOrderAndPayModal',
  () => withCover(import('./sending/send-order-pay')).then(file => file.SendOrderPayPopupComponent),
  { size: [320, 420] },
);

/** Covers everything while an order is on its way. */
export const sendingOrderPopup = popup(
  'sendingOrder',
  () => import('./sending/sending-order').then(file => file.SendingOrderComponent),
  { size: [280, 300], persistent: true, keepOnSignOut: true },
);

/** Thanks for a booking and offers the next one; with `reservationForEdit` it cancels that one. */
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

/** By which gateway a new card is kept; answers with it. */
export const cardGatewayPopup = popup(
  'selectPaymentGatewayForTokenizationPopup',
  () => import('./payment/select-card-gateway').then(file => file.SelectPaymentGatewayTokenizationComponent),
  { size: [310, 600] },
);

export const navigationToBankPopup = popup(
  'navigationToBankModal',
  () => import('./payment/navigation-to-bank').then(file => file.NavigationToBankModalComponent),
  { size: [330, 575] },
);

export const paymentFramePopup = popup('gatewayFrame', () =>
  import('./payment/payment-frame').then(file => file.PaymentFrameComponent),
);
