import { priceValue } from '../../core/euro';
import type { Coupon } from '../../core/records/loyalty';
import type { Amount } from '../../core/records/scalars';
import { discountAmountsOf } from '../../loyalty/coupons/coupon-kinds';

/** Returns how much of each ticked coupon the order leaves unused, with two decimals. Omits used-up coupons. */
export const unusedCouponAmounts = (coupons: Coupon[] | null, usedAmount: Amount | undefined): string[] =>
  (coupons ?? [])
    .filter(({ couponCheckbox, discountType }) => couponCheckbox && discountType)
    .map(coupon => priceValue(discountAmountsOf(coupon)['€']) - priceValue(usedAmount))
    .filter(remaining => remaining >= 0.005)
    .map(remaining => remaining.toFixed(2));
