import type { CartProduct, Product } from '../../core/records/product';
import type { AppState } from '../../core/store/root';

const withBundled = (product: Product): Product[] => [
  product,
  ...(product.options ?? [])
    .flatMap(({ choices = [] }) => choices)
    .flatMap(({ bundle, bundled_product }) => (bundle && bundled_product ? withBundled(bundled_product) : [])),
];

/**
 * Marks the recommendations that need no more mention: the cart has them, or something else of their category, or the
 * customer has seen them, maybe while the list was on its way.
 */
export function markAppeared(
  recommended: Product[],
  lines: readonly CartProduct[],
  previous: readonly Product[],
): Product[] {
  const ordered = lines.flatMap(withBundled);
  const seen = previous.filter(({ recommendation_appeared }) => recommendation_appeared);
  return recommended.map(product => {
    const { product_id, category_id } = product;
    const appeared =
      seen.some(other => other.product_id === product_id) ||
      ordered.some(other => other.product_id === product_id || (!!category_id && other.category_id === category_id));
    return appeared ? { ...product, recommendation_appeared: true } : product;
  });
}

/** What is still worth recommending. */
export const selectRecommended = ({ recommendedProducts }: AppState): Product[] =>
  (recommendedProducts.recommended_products || []).filter(({ recommendation_appeared }) => !recommendation_appeared);
