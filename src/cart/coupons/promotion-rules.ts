import type { CheckboxPromotion } from '../../core/records/cart';

/**
 * Returns the promotions for all payment methods and order types. If `onlinePaymentOnly` or `pickupOnly` is missing,
 * the promotion may have a condition, so it is left out.
 */
export const unconditionalPromotions = (promotions: CheckboxPromotion[] | null): CheckboxPromotion[] =>
  (promotions ?? []).filter(({ onlinePaymentOnly, pickupOnly }) => onlinePaymentOnly === false && pickupOnly === false);

export const onlinePromotions = (promotions: CheckboxPromotion[] | null): CheckboxPromotion[] =>
  (promotions ?? []).filter(({ onlinePaymentOnly }) => onlinePaymentOnly === true);
