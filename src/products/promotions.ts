import { uniqBy } from 'es-toolkit';
import type { CustomerPromotion } from '../core/records/cart';
import type { CategoryPromotion } from '../core/records/catalog';

/**
 * What a category or a product has on offer for this customer, by their ids. A promotion that is reserved for chosen
 * customers shows to those only: the server names them with every price.
 */
export function promotionsFor(
  ids: [string, ...string[]],
  listed: CategoryPromotion[] | null = null,
  own: CustomerPromotion[] | null = null,
): CategoryPromotion[] {
  const open = (listed ?? []).filter(({ exclusiveMobilesActive }) => !exclusiveMobilesActive);
  const reserved = (own ?? [])
    .filter(
      ({ exclusiveMobilesActive, appliesToCategoriesOrProducts: concerned }) =>
        exclusiveMobilesActive && concerned?.some(({ id }) => ids.includes(id)),
    )
    .map(({ description }) => ({ id: ids[0], description, exclusiveMobilesActive: true }));
  return uniqBy([...open, ...reserved], ({ description }) => description);
}
