import type { CheckboxPromotion } from '../../core/records/cart';

/**
 * Returns the promotions without conditions for payment or order type. Leaves out promotions in which
 * `onlinePaymentOnly` or `pickupOnly` is missing.
 */
export const unconditionalPromotions = (promotions: CheckboxPromotion[] | null): CheckboxPromotion[] =>
  (promotions ?? []).filter(({ onlinePaymentOnly, pickupOnly }) => onlinePaymentOnly === false && pickupOnly === false);

/** Returns the promotions for online payment. */
export const onlinePromotions = (promotions: CheckboxPromotion[] | null): CheckboxPromotion[] =>
  (promotions ?? []).filter(({ onlinePaymentOnly }) => onlinePaymentOnly === true);
