import type { CheckboxPromotion } from '../../core/records/cart';

/** Promotions that don't depend on how the order is paid or received, and say so. */
export const unconditionalPromotions = (promotions: CheckboxPromotion[] | null): CheckboxPromotion[] =>
  (promotions ?? []).filter(({ onlinePaymentOnly, pickupOnly }) => onlinePaymentOnly === false && pickupOnly === false);

/** Promotions for orders that are paid online. */
export const onlinePromotions = (promotions: CheckboxPromotion[] | null): CheckboxPromotion[] =>
  (promotions ?? []).filter(({ onlinePaymentOnly }) => onlinePaymentOnly === true);
