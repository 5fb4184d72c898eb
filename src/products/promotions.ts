import { uniqBy } from 'es-toolkit';
import type { CustomerPromotion } from '../core/records/cart';
import type { CategoryPromotion } from '../core/records/catalog';

/**
 * What a category or a product has on offer for this customer, by their ids. A promotion that is reserved for chosen
 * customers shows to those only: the server names them with every price.
 */
export function promotionsFor(
  ids: [string, ...string[]],
  promotions: CategoryPromotion[] | null = null,
  customerPromotions: CustomerPromotion[] | null = null,
): CategoryPromotion[] {
  const forEverybody = (promotions ?? []).filter(({ exclusiveMobilesActive }) => !exclusiveMobilesActive);
  const exclusive = (customerPromotions ?? [])
    .filter(
      ({ exclusiveMobilesActive, appliesToCategoriesOrProducts: targets }) =>
        exclusiveMobilesActive && targets?.some(({ id }) => ids.includes(id)),
    )
    .map(({ description }) => ({ id: ids[0], description, exclusiveMobilesActive: true }));
  return uniqBy([...forEverybody, ...exclusive], ({ description }) => description);
}
