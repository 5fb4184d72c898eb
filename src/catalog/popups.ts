import { popup } from '../ui/dialogs';

export const unavailableProductsPopup = popup(
  'unavailable-products-modal',
  () => import('./unavailable').then(file => file.UnavailableProductsModalComponent),
  { shape: 'page', size: [600, 800], dim: 0.75 },
);

export const hyperCategoryChooserPopup = popup(
  'hypercategories-selection-modal',
  () => import('./hyper-categories-selection-modal').then(file => file.HyperCategoriesSelectionModalComponent),
  { shape: 'page', size: [500, 640], dim: 0.8, keepOnSignOut: true },
);

/** Lets the customer select lines of an earlier order; resolves with "added" once they are in the cart. */
export const orderAgainPopup = popup(
  'previousOrderModal',
  () => import('../orders/previous-order').then(file => file.PreviousOrderModalComponent),
  { shape: 'page', size: [500, 640], dim: 0.65 },
);

export const activeCouponsPopup = popup(
  'active-coupons-promo-modal',
  () => import('./active-coupons-promo').then(file => file.ActiveCouponsPromoModalComponent),
  { size: [440, 560] },
);
