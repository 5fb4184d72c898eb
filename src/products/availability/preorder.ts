import type { Category } from '../../core/records/catalog';
import type { Product } from '../../core/records/product';
import type { Store } from '../../core/records/store';

/** Gathers what can be ordered ahead while it can't be had now. */
export const isPreorderCategory = ({ promoCategory, tags }: Category): boolean =>
  !!promoCategory && !!tags?.availableForPreorder;

/** Such a category makes its products orderable while it is open itself. */
export const opensPreorder = (category: Category): boolean =>
  isPreorderCategory(category) && !!category.availableTotal && !!category.activeTotal;

/** Can't be had before a later day, for which the store takes orders already. */
export function startsLater(product: Product, store?: Store | null): boolean {
  const { availableTotal, activePeriod, availablePeriod, tags } = product;
  if (availableTotal || activePeriod || availablePeriod || tags?.availableForPreorder) return false;
  const hasStart = product.availableInitializationActive && product.availableInitializationTime;
  const inStock = !product.preorder_availability_stock_enabled || Number(product.preorder_availability_stock) > 0;
  return !!hasStart && inStock && takesLaterDays(store);
}

/** Today alone is no later day. */
function takesLaterDays(store?: Store | null): boolean {
  const { preorderActive, preorderDaysStart, preorderDaysAhead } = store ?? {};
  return !!preorderActive && (Number(preorderDaysStart) > 0 || Number(preorderDaysAhead) > 1);
}
