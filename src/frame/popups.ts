import { popup } from '../ui/dialogs';

/** Search for products of the current store. Declared here because several layers open it. */
export const catalogSearchPopup = popup(
  'catalog-search-modal',
  () => import('../catalog/search').then(file => file.CatalogSearchModalComponent),
  { shape: 'page', size: [600, 800], dim: 0.75, keepOnSignOut: true },
);
