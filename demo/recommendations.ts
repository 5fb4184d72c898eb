import type { Category } from '../src/core/records/catalog';
import type { Product } from '../src/core/records/product';

/** Ids of the recommended products, by `store_id`. */
const recommendedIds: Record<string, string[]> = { 'brimola-cafe': ['cola', 'iced-tea', 'fresh-lemonade'] };

/**
 * Returns the recommended products. `recommendation_appeared` comes from the request, since only the app remembers
 * which recommendations the customer has seen.
 */
export const recommendationsFor = (
  store_id: string,
  menu: readonly Category[],
  sentProducts: Product[] = [],
): Product[] =>
  menu.flatMap(({ category_id, products }) =>
    (products ?? [])
      .filter(({ product_id }) => recommendedIds[store_id]?.includes(product_id))
      .map(product => {
        const sentProduct = sentProducts.find(({ product_id }) => product_id === product.product_id);
        return { ...product, category_id, recommendation_appeared: !!sentProduct?.recommendation_appeared };
      }),
  );
