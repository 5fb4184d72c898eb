import { popup } from '../ui/dialogs';

/** For options whose choices aren't shown on the page. */
export const choicesPopup = popup(
  'option-choices',
  () => import('./choices-popup').then(file => file.ChoicesPopupComponent),
  { shape: 'page', keepOnSignOut: true },
);

/** For options of a bundle that offer several products. */
export const bundleChoicesPopup = popup(
  'bundle-choices',
  () => import('./bundle-choices').then(file => file.BundleChoicesComponent),
  { shape: 'page', keepOnSignOut: true },
);

export const productAreasPopup = popup(
  'productValidDeliveryAreasPopup',
  () => import('./product-areas').then(file => file.ProductValidDeliveryAreasPopupComponent),
  { shape: 'page', dim: 0.85, keepOnSignOut: true },
);
