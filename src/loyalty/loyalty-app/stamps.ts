import { orderBy, sortBy } from 'es-toolkit';
import type { Coupon, LoyaltyProduct, LoyaltyProductRule } from '../../core/records/loyalty';

/**
 * Returns the stamps on a customer's card. If the customer has more stamps than fit on the card, returns the earliest.
 */
export function stampsOf(
  { loyalty_product_rule_id, target_quantity = 0 }: LoyaltyProductRule,
  products: readonly LoyaltyProduct[],
): LoyaltyProduct[] {
  const activeProducts = products.filter(
    product => product.loyalty_product_rule_id === loyalty_product_rule_id && product.status === 'active',
  );
  const cardSize = Number(target_quantity);
  if (activeProducts.length <= cardSize) return activeProducts;
  return sortBy(activeProducts, [({ purchase_timestamp }) => Number(purchase_timestamp)]).slice(0, cardSize);
}

/** Sorts coupons by status, active ones first, then by type, then the newest first. */
export const sortCoupons = (coupons: readonly Coupon[]): Coupon[] =>
  orderBy(
    coupons,
    [({ status = '' }) => status, ({ type = '' }) => type, ({ timestamp }) => Number(timestamp)],
    ['asc', 'asc', 'desc'],
  );

/** Returns the coupons to show at the till. */
export const instoreCoupons = (coupons: readonly Coupon[]): Coupon[] =>
  sortCoupons(coupons.filter(({ use_type }) => use_type === 'instore'));
