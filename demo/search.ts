import { sortBy } from 'es-toolkit';
import type { SearchRequest } from '../src/core/data/requests';
import type { Product } from '../src/core/records/product';
import { searchable } from '../src/ui/texts/searchable';
import type { ApiCall } from './call';
import { catalogFile } from './catalog';

/**
 * Ranks a product for the search results: 0 if its name begins with `searchTerm`, 1 if its name contains the term
 * elsewhere, 2 if only the description contains it, 3 if the product doesn't match.
 */
function matchRank({ name = '', description = '' }: Product, searchTerm: string): number {
  const position = searchable(name).indexOf(searchTerm);
  if (position >= 0) return position ? 1 : 0;
  return searchable(description).includes(searchTerm) ? 2 : 3;
}

export function searchItems({ body, now }: ApiCall<SearchRequest>) {
  const { catalog } = catalogFile(body.store_id, body.selectedLanguage ?? 'el', new Date(now));
  if (!catalog) return { success: false, comment_id: 'general_error' };
  const searchTerm = searchable(`${body.search_term}`.trim());
  const products = catalog
    .filter(({ category_id }) => body.search_categories?.includes(category_id) ?? true)
    .flatMap(({ products }) => products ?? [])
    .filter(product => matchRank(product, searchTerm) < 3);
  const ids = sortBy(products, [product => matchRank(product, searchTerm)]).map(({ product_id }) => product_id);
  return { success: true, products: [...new Set(ids)].map(product_id => ({ product_id })) };
}
