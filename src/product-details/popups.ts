import { popup } from '../ui/dialogs';

/** Shows the choices of an option if the page doesn't list them. */
export const choicesPopup = popup(
  'option-choices',
  () => import('./choices-popup').then(file => file.ChoicesPopupComponent),
  { shape: 'page', keepOnSignOut: true },
);

/** Lists the products that the customer can choose for one option of a bundle. */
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
