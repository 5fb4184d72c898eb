import type { Category } from '../src/core/records/catalog';
import type { Product } from '../src/core/records/product';

/** What goes with everything, by store. */
const favourites: Record<string, string[]> = { 'brimola-cafe': ['cola', 'iced-tea', 'fresh-lemonade'] };

/** The marks of what a customer has seen come with their next price. */
export const recommendationsFor = (store_id: string, menu: Category[], known: Product[] = []): Product[] =>
  menu.flatMap(({ category_id, products }) =>
    (products ?? [])
      .filter(({ product_id }) => favourites[store_id]?.includes(product_id))
      .map(product => {
        const before = known.find(({ product_id }) => product_id === product.product_id);
        return { ...product, category_id, recommendation_appeared: !!before?.recommendation_appeared };
      }),
  );
