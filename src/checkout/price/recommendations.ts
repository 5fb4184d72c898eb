import type { CartProduct, Product } from '../../core/records/product';
import type { AppState } from '../../core/store/root';

const withBundled = (product: Product): Product[] => [
  product,
  ...(product.options ?? [])
    .flatMap(({ choices = [] }) => choices)
    .flatMap(({ bundle, bundled_product }) => (bundle && bundled_product ? withBundled(bundled_product) : [])),
];

/**
 * Marks a recommendation as seen if the customer has seen it, or if the cart contains the product or another product of
 * its category.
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

/** Returns the recommendations that the customer has not seen yet. */
export const selectRecommended = ({ recommendedProducts }: AppState): Product[] =>
  (recommendedProducts.recommended_products || []).filter(({ recommendation_appeared }) => !recommendation_appeared);
