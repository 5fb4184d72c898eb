import type { Coupon } from '../core/records/loyalty';
import type { Amount } from '../core/records/scalars';
import { priceValue } from '../products/prices/prices';

/** "-10%", or nothing where the coupon says no amount. */
export function couponAmount({ discountType, discount, discount_percent, discount_fixed }: Coupon): string {
  if (discountType === 'combined') {
    return discount_percent && discount_fixed ? `-${discount_percent}% & -${discount_fixed}€` : '';
  }
  if (!discount || (discountType !== 'percent' && discountType !== 'fixed')) return '';
  return `-${discount}${discountType === 'percent' ? '%' : '€'}`;
}

/** What is left of each ticked coupon that is worth more than this order could use, with two decimals. */
export const couponShortfalls = (coupons: Coupon[] | null, applied: Amount | undefined): string[] =>
  (coupons ?? [])
    .filter(({ couponCheckbox, discountType }) => couponCheckbox && discountType && discountType !== 'percent')
    .map(({ discount, discount_fixed }) => priceValue(discount || discount_fixed) - priceValue(applied))
    .filter(left => left >= 0.005)
    .map(left => left.toFixed(2));
