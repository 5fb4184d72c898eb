import { uniqBy } from 'es-toolkit';
import type { Category, FavoriteProduct } from '../core/records/catalog';
import type { Product } from '../core/records/product';
import { searchable } from '../ui/texts/searchable';

/** As the catalog has them, in its order and each once. What is not on the menu now is left out. */
export function favouritesIn(categories: Category[], favourites: Pick<FavoriteProduct, 'product_id'>[]): Product[] {
  const liked = new Set(favourites.map(({ product_id }) => product_id));
  const found = categories.flatMap(({ products }) => products?.filter(({ product_id }) => liked.has(product_id)) ?? []);
  return uniqBy(found, ({ product_id }) => product_id);
}

/** Finds the term in names and descriptions, whatever its capitals and accents. */
export function searchFavourites(products: Product[], term: string): Product[] {
  const searchTerm = searchable(term.trim());
  return products.filter(({ name, description }) =>
    [name, description].some(text => searchable(text ?? '').includes(searchTerm)),
  );
}
