import type { CartProduct, Product } from '../../core/records/product';
import type { AppState } from '../../core/store/root';

const withBundledProducts = (product: Product): Product[] => [
  product,
  ...(product.options ?? [])
    .flatMap(({ choices = [] }) => choices)
    .flatMap(({ bundle, bundled_product }) => (bundle && bundled_product ? withBundledProducts(bundled_product) : [])),
];

/**
 * Marks a recommendation as seen if the customer has seen it, or if the cart contains the product or another product of
 * its category.
 */
export function markSeen(
  recommendations: Product[],
  lines: readonly CartProduct[],
  previousRecommendations: readonly Product[],
): Product[] {
  const orderedProducts = lines.flatMap(withBundledProducts);
  const seenProducts = previousRecommendations.filter(({ recommendation_appeared }) => recommendation_appeared);
  return recommendations.map(product => {
    const { product_id, category_id } = product;
    const isSeen =
      seenProducts.some(other => other.product_id === product_id) ||
      orderedProducts.some(
        other => other.product_id === product_id || (!!category_id && other.category_id === category_id),
      );
    return isSeen ? { ...product, recommendation_appeared: true } : product;
  });
}

/** Returns the recommendations that the customer has not seen yet. */
export const selectRecommended = ({ recommendedProducts }: AppState): Product[] =>
  (recommendedProducts.recommended_products || []).filter(({ recommendation_appeared }) => !recommendation_appeared);
