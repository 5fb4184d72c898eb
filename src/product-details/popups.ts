import { popup } from '../ui/dialogs';

/** The choices of an option that does not show them in the page. */
export const choicesPopup = popup(
  'option-choices',
  () => import('./choices-popup').then(file => file.ChoicesPopupComponent),
  { shape: 'page', keepOnSignOut: true },
);

/** The products that can take a place in a bundle. */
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
