import type { Coupon, Discount, DiscountType } from '../../core/records/loyalty';
import type { Amount } from '../../core/records/scalars';

type DiscountAmounts = Partial<Record<'%' | '€', Amount>>;

/** Functions that return a coupon's discount. For `free_product`, `discount` is a quantity, not an amount. */
const readAmounts: Record<DiscountType, (coupon: Discount) => DiscountAmounts> = {
  percent: ({ discount }) => ({ '%': discount }),
  fixed: ({ discount }) => ({ '€': discount }),
  combined: ({ discount_percent, discount_fixed }) => ({ '%': discount_percent, '€': discount_fixed }),
  free_product: () => ({}),
};

/** Returns the discount of a coupon in percent and in euros. A missing or unknown `discountType` means euros. */
export const discountAmountsOf = (coupon: Discount): DiscountAmounts =>
  (readAmounts[coupon.discountType ?? 'fixed'] ?? readAmounts.fixed)(coupon);

/** Returns a text such as "-10%" or "-10% & -2.50€"; empty if there is no discount or one of its amounts is missing. */
export function couponAmount(coupon: Discount): string {
  const discounts = Object.entries(discountAmountsOf(coupon));
  const isComplete = discounts.every(([, amount]) => !!amount && Number(amount) !== 0);
  return isComplete ? discounts.map(([unit, amount]) => `-${amount}${unit}`).join(' & ') : '';
}

/**
 * Returns whether a coupon gives a product for free: its type is `free_product`, or it has a `product_id` and no
 * discount in euros.
 */
export const givesProduct = (coupon: Discount & Pick<Coupon, 'product_id'>): boolean =>
  !Object.keys(discountAmountsOf(coupon)).length || (!!coupon.product_id && !couponAmount(coupon).endsWith('€'));

/** Returns whether the coupon gives a product and no discount, so that it is worth nothing without the product. */
export const givesOnlyProduct = ({ product_id, discountType }: Coupon): boolean => !!product_id && !discountType;
