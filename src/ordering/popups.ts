import { popup } from '../ui/dialogs';

export const newAddress = popup(
  'app-new-address-modal',
  () => import('./address/new-address').then(file => file.NewAddressModalComponent),
  { shape: 'page', size: [720, 860] },
);

export const notValidAddress = popup(
  'app-not-valid-address-modal',
  () => import('./address/not-valid-address').then(file => file.NotValidAddressModalComponent),
  { shape: 'page' },
);

export const areaInfo = popup(
  'openDeliveryAreaInfoModal',
  () => import('./address/area-info').then(file => file.DeliveryAreasInfoModalComponent),
  { size: [300, 300] },
);

/** Asks whether to deliver to an address of one's own or to a meeting point. */
export const fixedPointsPrompt = popup(
  'fixedPointsAddressPrompt',
  () => import('./fixed-points/points-prompt').then(file => file.FixedPointsAddressConfirmationPopupComponent),
  { shape: 'window' },
);

export const fixedPointsMap = popup(
  'app-selected-fixed-points-address-modal',
  () => import('./fixed-points/points-map').then(file => file.SelectedFixedPointsAddressModalComponent),
  { shape: 'page' },
);

export const fixedPointsList = popup(
  'fixed-points-address-selection-modal',
  () => import('./fixed-points/points-list').then(file => file.FixedPointsAddressSelectionModalComponent),
  { size: [350, 350] },
);

export const selectStore = popup(
  'selectStoreInPaymentCardsPopup',
  () => import('./stores/select-store').then(file => file.SelectStorePopupComponent),
  { size: [330, 350] },
);

export const selectStoreImage = popup(
  'selectStoreImagePopup',
  () => import('./stores/select-store').then(file => file.SelectStorePopupComponent),
  { shape: 'window', backdropDismiss: true },
);

/** What opens it says, when it closes, how the measuring went. */
export const noLocationDineIn = popup(
  'no-location-dine-in-modal',
  () => import('./delivery-method/no-location-dine-in').then(file => file.NoLocationDineInModalComponent),
  { size: [320, 450] },
);
