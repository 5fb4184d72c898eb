import { popup } from '../ui/dialogs';

/** Asks for the mobile number that signs in. */
export const mobileNumber = popup('mobile-number', () =>
  import('./mobile-number').then(file => file.MobileNumberComponent),
);

/** Asks for the code that was sent to it. */
export const oneTimeCode = popup('one-time-code', () =>
  import('./one-time-code').then(file => file.OneTimeCodeComponent),
);

/** Offers to sign in as the customer of a scanned order. */
export const scanLogin = popup('scanLoginModal', () => import('./scan-login').then(file => file.ScanLoginComponent), {
  size: [300, 400],
  dim: 0.95,
});

export const deletedUser = popup(
  'deleted-user-info-modal',
  () => import('./deleted-user').then(file => file.DeletedUserComponent),
  { size: [330, 400], dim: 0.75 },
);

/** Tells of a coupon that a code has brought. */
export const couponInfo = popup(
  'coupon-info-popup',
  () => import('./coupon-info').then(file => file.CouponInfoComponent),
  { size: [320, 380], dim: 0.75 },
);

export const bankPage = popup('paymentModal', () =>
  import('./piraeus-three-ds-popup').then(file => file.PiraeusThreeDsPopupComponent),
);
