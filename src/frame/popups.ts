import { popup } from '../ui/dialogs';

/** Finds products of the current store; one for all that open it. */
export const catalogSearchPopup = popup(
  'catalog-search-modal',
  () => import('../catalog/search').then(file => file.CatalogSearchModalComponent),
  { shape: 'page', size: [600, 800], dim: 0.75, keepOnSignOut: true },
);
