import { popup } from '../ui/dialogs';

/** What is being put together goes into the cart, which outlives a sign-out as well. */
export const productDetailsPopup = popup(
  'product-details',
  () => import('../product-details/product-details').then(m => m.ProductDetailsComponent),
  { keepOnSignOut: true },
);
