import { PopupOptions, popup } from '../ui/dialogs';

const sheet: PopupOptions = {
  shape: 'sheet',
  backdropDismiss: true,
  breakpoints: [0, 0.5, 0.8, 1],
  initialBreakpoint: 0.8,
  keepOnSignOut: true,
};

const loadMobileNumber = () =>
  import('./sign-in/firebase-recaptcha-login').then(file => file.FirebaseRecaptchaLoginComponent);

/** Asks for the mobile number to sign in with. Booking apps show this popup as a sheet. */
export const mobileNumberPopups = {
  regular: popup('mobile-number', loadMobileNumber, { size: [340, 600], dim: 0.8, keepOnSignOut: true }),
  reservation: popup('mobile-number', loadMobileNumber, sheet),
};

const loadOneTimeCode = () =>
  import('./sign-in/magic-login-confirmation').then(file => file.MagicLoginConfirmationComponent);

/** Asks for the code that was sent to the mobile number. */
export const oneTimeCodePopups = {
  regular: popup('one-time-code', loadOneTimeCode, { dim: 0.9, keepOnSignOut: true }),
  reservation: popup('one-time-code', loadOneTimeCode, sheet),
};

export const recaptchaGatePopup = popup(
  'recaptcha-gate',
  () => import('./sign-in/firebase-recaptcha').then(file => file.FirebaseRecaptchaComponent),
  { size: [340, 600], dim: 0.8, keepOnSignOut: true },
);

/** Asks for confirmation before a scanned order or a link signs the customer in. */
export const scanLoginPopup = popup(
  'scanLoginModal',
  () => import('./sign-in/scan-login').then(file => file.ScanLoginComponent),
  {
    size: [300, 400],
    dim: 0.95,
    keepOnSignOut: true,
  },
);

export const deletedUserPopup = popup(
  'deleted-user-info-modal',
  () => import('./sign-in/deleted-user').then(file => file.DeletedUserComponent),
  { size: [330, 400], dim: 0.75, keepOnSignOut: true },
);

/** Opens after a link with a coupon code: announces the coupon, or asks a guest to sign in for it. */
export const couponInfoPopup = popup(
  'coupon-info-popup',
  () => import('./coupon-codes/coupon-info').then(file => file.CouponInfoComponent),
  { size: [320, 380], dim: 0.75 },
);

export const cardConfirmationPopup = popup('paymentModal', () =>
  import('./bank/piraeus-three-ds-popup').then(file => file.PiraeusThreeDsPopupComponent),
);

/** Stays open while the customer is on the bank's external page. Declared here, because `PaymentPopups` closes it. */
export const navigationToBankPopup = popup(
  'navigationToBankModal',
  () => import('../checkout/payment/navigation-to-bank').then(file => file.NavigationToBankModalComponent),
  { size: [330, 575] },
);
