import { popup } from './dialogs';

/** Enlarged image, or the animation and confirmation after an order. */
export const fullscreenImagePopup = popup(
  'fullscreen-image-popup',
  () => import('./fullscreen-image').then(file => file.FullscreenImagePopupComponent),
  { shape: 'window', dim: 0.8, keepOnSignOut: true },
);
