import { uniqBy } from 'es-toolkit';
import type { CustomerPromotion } from '../core/records/cart';
import type { CategoryPromotion } from '../core/records/catalog';

/**
 * Returns the public promotions of a category or product, and those reserved for this customer. The reserved ones are
 * the entries of `customerPromotions` that apply to one of the `ids`.
 */
export function promotionsFor(
  ids: [string, ...string[]],
  promotions: CategoryPromotion[] | null = null,
  customerPromotions: CustomerPromotion[] | null = null,
): CategoryPromotion[] {
  const publicPromotions = (promotions ?? []).filter(({ exclusiveMobilesActive }) => !exclusiveMobilesActive);
  const reservedPromotions = (customerPromotions ?? [])
    .filter(
      ({ exclusiveMobilesActive, appliesToCategoriesOrProducts: targets }) =>
        exclusiveMobilesActive && targets?.some(({ id }) => ids.includes(id)),
    )
    .map(({ description }) => ({ id: ids[0], description, exclusiveMobilesActive: true }));
  return uniqBy([...publicPromotions, ...reservedPromotions], ({ description }) => description);
}
