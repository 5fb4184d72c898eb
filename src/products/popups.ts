import { popup } from '../ui/dialogs';

/** Stays open on sign-out, since the cart is kept, too. */
export const productDetailsPopup = popup(
  'product-details',
  () => import('../product-details/product-details').then(m => m.ProductDetailsComponent),
  { keepOnSignOut: true },
);
