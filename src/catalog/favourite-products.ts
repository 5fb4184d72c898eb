import { uniqBy } from 'es-toolkit';
import type { Category, FavoriteProduct } from '../core/records/catalog';
import type { Product } from '../core/records/product';
import { searchable } from '../ui/texts/searchable';

/** Returns the favourites that are still on the menu, in the order of the catalog and without duplicates. */
export function favouritesIn(categories: Category[], favourites: Pick<FavoriteProduct, 'product_id'>[]): Product[] {
  const favouriteIds = new Set(favourites.map(({ product_id }) => product_id));
  const foundProducts = categories.flatMap(
    ({ products }) => products?.filter(({ product_id }) => favouriteIds.has(product_id)) ?? [],
  );
  return uniqBy(foundProducts, ({ product_id }) => product_id);
}

/** Searches names and descriptions, ignoring case and accents. */
export function searchFavourites(products: Product[], term: string): Product[] {
  const searchTerm = searchable(term.trim());
  return products.filter(({ name, description }) =>
    [name, description].some(text => searchable(text ?? '').includes(searchTerm)),
  );
}
