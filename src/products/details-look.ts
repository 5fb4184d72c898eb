import type { Product } from '../core/records/product';
import type { PopupOptions } from '../ui/dialogs';

/** As much room as the product needs for its picture and its options. */
export function detailsLook(product: Product, width: number): PopupOptions {
  const { noImageProduct, squareImageDesign: square, fullWidthSquareImage } = product;
  const pictured = typeof noImageProduct === 'boolean' ? !noImageProduct : !!product.image?.true?.['16x9']?.path;
  const options = product.options?.length ?? product.num_of_options ?? NaN;

  if (options < 2 && !pictured) return { shape: 'sheet', size: [600, 400], cssClass: 'productDetailsModalSmall' };
  if (options > 2 && !square && pictured) {
    return { shape: 'page', size: [width < 1000 ? 600 : 1200, 800], cssClass: 'productDetailsModalBig' };
  }
  if (options === 1 && square && fullWidthSquareImage && pictured) {
    return { size: [480, 650], cssClass: 'productDetailsModalSquareImageDesignNoOptions' };
  }
  if (options > 2 && width >= 1200 && pictured) {
    return { shape: 'page', size: [950, 800], cssClass: 'productDetailsModalBigSquareImageDesign' };
  }
  return { shape: 'page', size: [600, 800], cssClass: 'productDetailsModal' };
}
