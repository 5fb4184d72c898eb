import { popup } from './dialogs';

/** A picture as large as it gets, or the film and the thanks after an order. */
export const fullscreenImagePopup = popup(
  'fullscreen-image-popup',
  () => import('./fullscreen-image').then(file => file.FullscreenImagePopupComponent),
  { shape: 'window', dim: 0.8, keepOnSignOut: true },
);
