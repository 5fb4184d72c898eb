import { priceValue } from '../../core/euro';
import type { GroupApp } from '../../core/records/group';
import type { PointsRule } from '../../core/records/loyalty';
import type { Product } from '../../core/records/product';
import type { Amount } from '../../core/records/scalars';
import type { Store } from '../../core/records/store';
import { isSet } from './prices';

/**
 * Returns the rule that converts prices into points; `undefined` if the store doesn't show points beside its products.
 */
export function shownPointsRule(group?: GroupApp | null, store?: Store | null): PointsRule | undefined {
  const isShown = store?.design_settings?.showPointRulesOnProductItems && !store.overridePromoItemsForPointsSystem;
  return group?.pointsSystem && isShown ? group.points?.rules?.find(({ type }) => type === 'order') : undefined;
}

/** Returns false for gifts, promotional products and products of a promotional category. */
export const countsForPoints = ({ gift, promo, category }: Product): boolean => !gift && !promo && !category?.promo;

/** Returns the factor of a product that earns more points than usual; `undefined` for other products. */
export function extraPointsFactor(product: Product): number | undefined {
  const { pointsSystemWeight: factor = 1, pointsSystemException, pointsSystemScheduleActive } = product;
  return factor > 1 && !pointsSystemException && !pointsSystemScheduleActive ? factor : undefined;
}

/** Returns the whole points that a price earns; null without a price or a rule. */
export function pointsFor(price: Amount | null | undefined, rule?: PointsRule): number | null {
  if (!isSet(price) || !rule?.points_ratio || !rule.amount_ratio) return null;
  return Math.round(roundToCents((roundToCents(priceValue(price)) * rule.points_ratio) / rule.amount_ratio));
}

const roundToCents = (amount: number) => Number(amount.toFixed(2));
