import { uniqBy } from 'es-toolkit';
import type { CustomerPromotion } from '../core/records/cart';
import type { CategoryPromotion } from '../core/records/catalog';

/**
 * Returns the promotions of a category or product that apply to this customer. `customerPromotions` contains reserved
 * promotions for the whole menu, of which only those for one of the `ids` are returned.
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
