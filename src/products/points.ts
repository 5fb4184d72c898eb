import { round } from 'es-toolkit';
import type { GroupApp } from '../core/records/group';
import type { PointsRule } from '../core/records/loyalty';
import type { Product } from '../core/records/product';
import type { Amount } from '../core/records/scalars';
import type { Store } from '../core/records/store';
import { isSet, priceValue } from './prices';

/** By which rule products earn points, where the store shows it on them. */
export function productPointsRule(group: GroupApp | null, store: Partial<Store>): PointsRule | undefined {
  const shown = store.design_settings?.showPointRulesOnProductItems && !store.overridePromoItemsForPointsSystem;
  return group?.pointsSystem && shown ? group.points?.rules?.find(rule => rule.type === 'order') : undefined;
}

/** Whole points, halves upwards; null where the price or the rule earns none. */
export function pointsFor(price: Amount | null | undefined, rule?: PointsRule): number | null {
  if (!rule?.points_ratio || !rule.amount_ratio || !isSet(price)) return null;
  return Math.round(round((round(priceValue(price), 2) * rule.points_ratio) / rule.amount_ratio, 2));
}

export const earnsPoints = ({ promo, gift, category }: Product): boolean =>
  !promo && !gift && !!category && !category.promo;
