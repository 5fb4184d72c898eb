import { popup } from '../ui/dialogs';

export const hyperCategoryChooser = popup(
  'hypercategories-selection-modal',
  () => import('./hyper-category-chooser').then(file => file.HyperCategoriesSelectionModalComponent),
  { shape: 'page', size: [500, 640], dim: 0.8 },
);
