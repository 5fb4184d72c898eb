import { popup } from '../ui/dialogs';

export const productDetails = popup('product-details', () =>
  import('../product-details/product-details').then(m => m.ProductDetailsComponent),
);
