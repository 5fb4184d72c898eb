import { popup } from '../ui/dialogs';

/** Above every other popup but the update screen. */
export const splashScreen = popup(
  'loading-splashscreen-modal',
  () => import('./start/loading-splashscreen').then(file => file.LoadingSplashscreenComponent),
  { shape: 'window', stays: true, forAnybody: true },
);

export const updateScreen = popup(
  'update-modal-class',
  () => import('./start/update-modal').then(file => file.UpdateModalComponent),
  { shape: 'window', stays: true, forAnybody: true },
);

/** Nothing closes it; `AppBlock` opens it. */
export const blockStore = popup(
  'block-store-modal',
  () => import('./start/block-store-modal').then(file => file.BlockStoreModalComponent),
  { shape: 'window', dim: 0.8, stays: true, forAnybody: true },
);

export const fixedAddressInfo = popup(
  'fixed-address-info-modal',
  () => import('./links/fixed-address-info').then(file => file.FixedAddressInfoPopupComponent),
  { size: [350, 550] },
);
