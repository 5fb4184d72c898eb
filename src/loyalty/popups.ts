import { type PopupOptions, popup } from '../ui/dialogs';

/** Details of a reward or an offer, with the button to take it; opened by `injectPromo`. */
export const promoPopup = popup('kioskGetPromoModal', () =>
  import('./points/promo').then(file => file.PromoPopupComponent),
);

/** Explains that a coupon is only for customers in the store, and checks the customer's position again. */
export const notAtStorePopup = popup(
  'check-gps-coupon-rule-modal',
  () => import('./points/check-gps').then(file => file.CheckGpsCouponRuleModalComponent),
  { size: [320, 450] },
);

/** Asks for the name and e-mail that some groups require from customers who take a coupon. */
export const customerDetailsPopup = popup(
  'submit-user-data-modal',
  () => import('./points/submit-user-data').then(file => file.SubmitUserDataModalComponent),
  { size: [350, 450] },
);

/** The customer's member card, to show at the till. */
export const memberCardPopup = popup(
  'qrcard-modal',
  () => import('./loyalty-app/qrcard').then(file => file.QrcardModalComponent),
  { shape: 'page', size: [440, 760] },
);

export const migratePointsPopup = popup(
  'migratePointsModal',
  () => import('./loyalty-app/migrate-points').then(file => file.MigratePointsComponent),
  { size: [400, 560] },
);

export const campaignInformationPopup = popup(
  'campaign-item-information',
  () => import('./loyalty-app/campaign').then(file => file.CampaignItemInformationComponent),
  { size: [420, 640] },
);

/** Creates a coupon from a full stamp card. */
export const createCouponPopup = popup(
  'createCouponModal',
  () => import('./loyalty-app/create-coupon').then(file => file.CreateCouponModalComponent),
  { size: [720, 760] },
);

export const contestWinnerPopup = popup(
  'user-winner-modal',
  () => import('./loyalty-app/winner').then(file => file.UserWinnerModalComponent),
  { shape: 'window', persistent: true },
);

export const hallOfFamePopup = popup(
  'hall-of-fame',
  () => import('./loyalty-app/hall-of-fame').then(file => file.HallOfFameComponent),
  { shape: 'page', size: [800, 800] },
);

/** Lets the customer choose the current store of the loyalty app; resolves with its `store_id`. */
export const loyaltyStorePopup = popup(
  'select-store-modal',
  () => import('./loyalty-app/select-store').then(file => file.SelectStoreModalComponent),
  { shape: 'page', size: [600, 800] },
);

/** Days and hours at which the current store accepts coupons. */
export const couponSchedulePopup = popup(
  'CouponsScheduleInfoPopup',
  () => import('./coupons/coupon-schedule').then(file => file.CouponsScheduleInfoPopupComponent),
  { size: [350, 350] },
);

/** Explains how to use the member card at the kiosk. */
export const kioskCardInfoPopup = popup(
  'kioskQrInfoModal',
  () => import('./kiosk/card-info').then(file => file.KioskQrInfoModalComponent),
  { size: [400, 500], dim: 0.75 },
);

/** Code of a coupon for the kiosk in the store. */
export const kioskCouponPopup = popup(
  'kiosk-coupon-qr-display-modal',
  () => import('./kiosk/kiosk-coupon').then(file => file.KioskCouponQrDisplayModalComponent),
  { size: [340, 600] },
);

const contestPopupOptions: PopupOptions = { shape: 'page', size: [600, 600], dim: 0.4 };

export const contestGiftsPopup = popup(
  'contest-gifts',
  () => import('./contests/gifts').then(file => file.LoyaltyContestGiftsComponent),
  contestPopupOptions,
);

/** Details of a contest and the customer's entries in it. */
export const contestEntriesPopup = popup(
  'contest-entries',
  () => import('./contests/contest').then(file => file.ContestModalComponent),
  contestPopupOptions,
);

export const winningNumbersPopup = popup(
  'winning-numbers',
  () => import('./contests/winners').then(file => file.ContestWinnersModalComponent),
  contestPopupOptions,
);

/** Asks contest participants for their name; opened by `injectFullNamePrompt`. */
export const contestEntrantPopup = popup(
  'contest-entrant',
  () => import('./contests/account-info').then(file => file.AccountInfoForContestModalComponent),
  { breakpoints: [0, 0.25, 0.5, 0.75], initialBreakpoint: 0.5 },
);

export const friendsTermsPopup = popup(
  'affiliate-info-modal',
  () => import('./friends/affiliate-info').then(file => file.AffiliateInfoModalComponent),
  { size: [800, 600] },
);
