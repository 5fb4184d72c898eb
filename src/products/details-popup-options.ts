import type { Product } from '../core/records/product';
import type { PopupOptions } from '../ui/dialogs';

/** Returns size and shape of the details popup, depending on the product's picture and number of options. */
export function detailsPopupOptions(product: Product, width: number): PopupOptions {
  const { noImageProduct, squareImageDesign: isSquare, fullWidthSquareImage } = product;
  const hasPicture = typeof noImageProduct === 'boolean' ? !noImageProduct : !!product.image?.true?.['16x9']?.path;
  const optionCount = product.options?.length ?? product.num_of_options ?? NaN;

  if (optionCount < 2 && !hasPicture) return { shape: 'sheet', size: [600, 400], cssClass: 'productDetailsModalSmall' };
  if (optionCount > 2 && !isSquare && hasPicture) {
    return { shape: 'page', size: [width < 1000 ? 600 : 1200, 800], cssClass: 'productDetailsModalBig' };
  }
  if (optionCount === 1 && isSquare && fullWidthSquareImage && hasPicture) {
    return { size: [480, 650], cssClass: 'productDetailsModalSquareImageDesignNoOptions' };
  }
  if (optionCount > 2 && width >= 1200 && hasPicture) {
    return { shape: 'page', size: [950, 800], cssClass: 'productDetailsModalBigSquareImageDesign' };
  }
  return { shape: 'page', size: [600, 800], cssClass: 'productDetailsModal' };
}
