import { popup } from '../ui/dialogs';

/** Explains a delivery cost that depends on the distance. */
export const deliveryCostInfoPopup = popup(
  'delivery-cost-info-modal',
  () => import('./price/delivery-cost-info').then(file => file.DeliveryCostInfoModalComponent),
  { size: [360, 560] },
);

export const vatDetailsPopup = popup('vat-levels-details-modal', () =>
  import('./price/vat-details').then(file => file.VatLevelsDetailsModalComponent),
);

export const storePagePopup = popup('allergensModal', () =>
  import('./store-page').then(file => file.StorePageComponent),
);

export const selectPaymentPopup = popup('reservation-select-payment-method-modal', () =>
  import('./payment/select-payment').then(file => file.ReservationSelectPaymentMethodModalComponent),
);

export const recommendedProductsPopup = popup(
  'recommended-products-modal',
  () => import('./lines/recommended').then(file => file.RecommendedProductsPopupComponent),
  { size: [800, 720] },
);

/** Lets the customer exchange points for rewards. */
export const cashOutPointsPopup = popup(
  'cartPointsRewardsModal',
  () => import('./points/cash-out-points').then(file => file.CartPointsRewardsModalComponent),
  { size: [420, 640] },
);
