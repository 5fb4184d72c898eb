import { popup } from '../ui/dialogs';

export const unavailableProducts = popup(
  'unavailable-products-modal',
  () => import('./unavailable').then(file => file.UnavailableProductsModalComponent),
  { shape: 'page', size: [600, 800], dim: 0.75 },
);

export const hyperCategoryChooser = popup(
  'hypercategories-selection-modal',
  () => import('./hyper-category-chooser').then(file => file.HyperCategoriesSelectionModalComponent),
  { shape: 'page', size: [500, 640], dim: 0.8 },
);
