import type { Coupon, Discount, DiscountType } from '../../core/records/loyalty';
import type { Amount } from '../../core/records/scalars';

type DiscountAmounts = Partial<Record<'%' | '€', Amount>>;

/** The number of a free product is no amount. */
const amounts: Record<DiscountType, (coupon: Discount) => DiscountAmounts> = {
  percent: ({ discount }) => ({ '%': discount }),
  fixed: ({ discount }) => ({ '€': discount }),
  combined: ({ discount_percent, discount_fixed }) => ({ '%': discount_percent, '€': discount_fixed }),
  free_product: () => ({}),
};

/** What a coupon takes off; euros, unless it says otherwise in a way that the app knows. */
export const takesOff = (coupon: Discount): DiscountAmounts =>
  (amounts[coupon.discountType ?? 'fixed'] ?? amounts.fixed)(coupon);

/** "-10%", or nothing where it takes off no money or lacks a part of it. */
export function couponAmount(coupon: Discount): string {
  const discounts = Object.entries(takesOff(coupon));
  const complete = discounts.every(([, amount]) => !!amount && Number(amount) !== 0);
  return complete ? discounts.map(([unit, amount]) => `-${amount}${unit}`).join(' & ') : '';
}

/** Its product is free unless it takes off euros; one that can take off nothing stands for a product in any case. */
export const givesProduct = (coupon: Discount & Pick<Coupon, 'product_id'>): boolean =>
  !Object.keys(takesOff(coupon)).length || (!!coupon.product_id && !couponAmount(coupon).endsWith('€'));

/** Whether it brings its product into the cart by itself. */
export const bringsProduct = ({ product_id, discountType }: Coupon): boolean => !!product_id && !discountType;
