import { popup } from '../ui/dialogs';

export const newAddressPopup = popup(
  'app-new-address-modal',
  () => import('./address/new-address').then(file => file.NewAddressModalComponent),
  { shape: 'page', size: [720, 860] },
);

/** Map of a store with a link to directions. */
export const storePlacePopup = popup(
  'app-reservation-location-preview',
  () => import('./address/store-place').then(file => file.ReservationLocationPreviewComponent),
  { shape: 'screen' },
);

export const notValidAddressPopup = popup(
  'app-not-valid-address-modal',
  () => import('./address/not-valid-address').then(file => file.NotValidAddressModalComponent),
  { shape: 'page' },
);

export const areaInfoPopup = popup(
  'openDeliveryAreaInfoModal',
  () => import('./address/area-info').then(file => file.DeliveryAreasInfoModalComponent),
  { size: [300, 300] },
);

/** Resolves with "new-address" or, for a meeting point, "fixed-points-selection". */
export const fixedPointsPromptPopup = popup(
  'fixedPointsAddressPrompt',
  () => import('./fixed-points/address-confirmation').then(file => file.FixedPointsAddressConfirmationPopupComponent),
  { shape: 'window' },
);

export const fixedPointsMapPopup = popup(
  'app-selected-fixed-points-address-modal',
  () => import('./fixed-points/selected-address').then(file => file.SelectedFixedPointsAddressModalComponent),
  { shape: 'page' },
);

export const fixedPointsListPopup = popup(
  'fixed-points-address-selection-modal',
  () => import('./fixed-points/address-selection').then(file => file.FixedPointsAddressSelectionModalComponent),
  { size: [350, 350] },
);

/**
 * `selectStorePopup` and `selectStoreImagePopup` resolve with the `store_id` of the chosen store. Open them with
 * `StoreSwitch.choose()`, which selects one of them by the group's settings.
 */
export const selectStorePopup = popup('selectStorePopupCss', () =>
  import('./stores/select-store').then(file => file.SelectStorePopupComponent),
);

export const selectStoreImagePopup = popup(
  'selectStoreImagePopup',
  () => import('./stores/select-store-image').then(file => file.SelectStoreImagePopupComponent),
  { shape: 'window' },
);

/** Choice of the order type. Opened by `OfferedMethods.startOrder()` if there are several. */
export const orderNowPopup = popup(
  'orderNowPopupCss',
  () => import('./order-now/order-now-popup').then(file => file.OrderNowPopupComponent),
  { shape: 'window', dim: 0.75 },
);

export const savedAddressesPopup = popup(
  'orderNowSettingsPopup',
  () => import('./order-now/order-now-settings').then(file => file.OrderNowSettingsPopupComponent),
  { size: [400, 600] },
);

export const deliveryInfoPopup = popup(
  'delivery-info-modal',
  () => import('./order-now/delivery-info-modal').then(file => file.DeliveryInfoModalComponent),
  { size: [350, 480] },
);

/** Resolves with the company that the customer selected for the invoice. */
export const invoiceListPopup = popup(
  'invoiceListModal',
  () => import('./invoices/invoice-list').then(file => file.InvoiceListModalComponent),
  { size: [450, 550] },
);

/** Adds a company by its VAT number, or edits `invoiceForEdit`. */
export const invoiceFormPopup = popup('invoiceAddEditModalCss', () =>
  import('./invoices/invoice-add-edit').then(file => file.InvoiceAddEditModalComponent),
);

/** Choice of a table, which a link or a scanned code may preselect. */
export const dineInPopup = popup(
  'dineInModal',
  () => import('./dine-in/dine-in-modal').then(file => file.DineInModalComponent),
  { size: [320, 300], backdropDismiss: true },
);

/** Scans the QR code on a table. */
export const tableScannerPopup = popup(
  'barcode-scanning-modal',
  () => import('./dine-in/qr-scan-modal').then(file => file.QrScanModalComponent),
  { shape: 'window', dim: 0 },
);

/** Explains in browsers how to scan a table's code. */
export const noScannerPopup = popup(
  'app-no-scanner-available-modal',
  () => import('./dine-in/no-scanner').then(file => file.NoScannerAvailableModalComponent),
  { size: [400, 600] },
);

/**
 * Tells guests that they are not in the store. Resolves with "check-location-again" if the caller has to locate them
 * again, or with "success_complete_order" if the checkout can continue.
 */
export const noLocationDineInPopup = popup(
  'no-location-dine-in-modal',
  () => import('./dine-in/no-location-dine-in').then(file => file.NoLocationDineInModalComponent),
  { size: [320, 450] },
);

/** Choice between ordering now and a preorder slot. Opened by `PreorderValidationService`. */
export const preorderPopup = popup('preorderPopup', () =>
  import('./preorder/preorder-popup').then(file => file.PreorderPopupComponent),
);

/** Offers a preorder if the store can't take the order now. */
export const failedOrderPopup = popup(
  'create-order-failed-preorder-modal',
  () => import('./preorder/failed-order').then(file => file.CreateOrderFailedPreorderModalComponent),
  { size: [350, 480] },
);

export const infoMessagePopup = popup(
  'infoMessagesModal',
  () => import('./info-messages/info-message-modal').then(file => file.InfoMessageModalComponent),
  { keepOnSignOut: true },
);
