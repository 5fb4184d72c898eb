import type { CartProduct, Product } from '../../core/records/product';
import type { AppState } from '../../core/store/root';

const withBundledProducts = (product: Product): Product[] => [
  product,
  ...(product.options ?? [])
    .flatMap(({ choices = [] }) => choices)
    .flatMap(({ bundle, bundled_product }) => (bundle && bundled_product ? withBundledProducts(bundled_product) : [])),
];

/**
 * Marks the recommendations that the cart should not show again: those that the customer has seen, and those whose
 * product or category is already in the cart.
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

/** Returns the recommendations that the cart should still show. */
export const selectRecommended = ({ recommendedProducts }: AppState): Product[] =>
  (recommendedProducts.recommended_products || []).filter(({ recommendation_appeared }) => !recommendation_appeared);
