import { popup } from '../ui/dialogs';

/** Splash screen, which covers all popups except the update screen. */
export const splashScreenPopup = popup(
  'loading-splashscreen-modal',
  () => import('./start/loading-splashscreen').then(file => file.LoadingSplashscreenComponent),
  { shape: 'window', persistent: true, keepOnSignOut: true },
);

export const updateScreenPopup = popup(
  'update-modal-class',
  () => import('./start/update-modal').then(file => file.UpdateModalComponent),
  { shape: 'window', persistent: true, keepOnSignOut: true },
);

/**
 * Popup that blocks the app and can't be closed. Open it with `AppBlock`, which tries again if the popup fails to load.
 */
export const blockStorePopup = popup(
  'block-store-modal',
  () => import('./start/block-store-modal').then(file => file.BlockStoreModalComponent),
  { shape: 'window', dim: 0.8, persistent: true, keepOnSignOut: true },
);

export const fixedAddressInfoPopup = popup(
  'fixed-address-info-modal',
  () => import('./links/fixed-address-info').then(file => file.FixedAddressInfoPopupComponent),
  { size: [350, 550] },
);
