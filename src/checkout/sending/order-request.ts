import { baseLanguage } from '../../core/base-language';
import { developmentChannel, productionChannel } from '../../core/live-update-channels';
import type { Address } from '../../core/records/address';
import type { OrderRequest } from '../../core/records/order';
import type { AppState } from '../../core/store/root';
import { selectCurrentStore, selectLanguage, selectPlatform } from '../../core/store/selectors';
import { timeZoneOf } from '../../core/time-zone';
import { version } from '../../core/version';
import { isPaidOnline } from '../payment/gateways';
import { isFree } from '../payment/payable';
import { losesDiscount } from '../payment/payment-rules';
import { extrasToSend } from '../price/order-extras';

/** Returns whether the order in the cart is paid on a bank's page. */
export const selectIsPaidOnline = ({ selectedPaymentMethodID, cartPrices }: AppState): boolean =>
  isPaidOnline(selectedPaymentMethodID.selectedPaymentMethodID) && !isFree(cartPrices.cartPrices?.grand_total);

/** Returns the request for the current order; `undefined` without a customer, a store or a payment method. */
export function buildOrderRequest(state: AppState, type: 'order' | 'reservation' = 'order'): OrderRequest | undefined {
  const { user, migration_customer_id } = state.auth;
  const { selectedPaymentMethodID } = state.selectedPaymentMethodID;
  const { selectedInvoice } = state.selectedInvoice;
  const store = selectCurrentStore(state);
  if (!user || !store || !selectedPaymentMethodID) return undefined;
  const deliveryMethod = state.deliveryMethodAddress;
  const { orderPickup, dineIn, selectedDineInTable: table, selectedAddress } = deliveryMethod;
  const slot = type === 'order' ? deliveryMethod.selectedPreorderDate : null;
  const coupons = state.cartActiveCoupons.activeCoupons?.filter(coupon => coupon.couponCheckbox) ?? [];
  const checkboxPromotions = state.checkboxPromotions.checkboxPromotions ?? undefined;
  // Free orders are sent as paid at the store, unless they have a discount that requires online payment.
  const isPaidAtStore =
    isFree(state.cartPrices.cartPrices?.grand_total) && !losesDiscount('cash', { coupons, checkboxPromotions });

  return {
    store_id: store.store_id,
    firstName: user.firstName,
    lastName: user.lastName,
    group: user.group || state.groupApp.groupApp?.group || '',
    selectedLanguage: selectLanguage(state),
    baseLanguage: baseLanguage(state.groupApp.groupApp?.languages) || 'el',
    generalComments: state.orderComments.generalComments ?? undefined,
    pickup: orderPickup,
    dinein: dineIn,
    dinein_table_id: table?.table_id || null,
    dinein_table_name: table?.name || null,
    ...(orderPickup && carOf(deliveryMethod)),
    deliveryCost: state.cartPrices.cartPrices?.deliveryCost ?? '',
    versionNumber: version,
    checkboxPromotions,
    cartCustomOptions: extrasToSend(state),
    coupons,
    cart: state.cart.products ?? [],
    customerInvoice: (store.customerInvoice && selectedInvoice) || {},
    selectedPaymentMethodID: isPaidAtStore && isPaidOnline(selectedPaymentMethodID) ? 'cash' : selectedPaymentMethodID,
    paymentTimestamp: '',
    ...(orderPickup || dineIn ? noAddress : addressFields(selectedAddress ?? {})),
    platform: selectPlatform(state) === 'browser' && isFramed() ? 'facebook' : selectPlatform(state),
    timezone: timeZoneOf(store),
    preorder: !!slot,
    preorder_day: slot?.date ?? '',
    preorder_time: slot?.hour ?? '',
    preorderAcceptDisableDeliveryTime: !!slot?.preorderAcceptDisableDeliveryTime,
    preorderAcceptDisablePickupTime: !!slot?.preorderAcceptDisablePickupTime,
    migration_customer_id: (store.vatBasedCustomerProductsActive && migration_customer_id) || null,
    ...(type === 'reservation' && bookingOf(state)),
    channel: state.developerMode.developerMode ? developmentChannel : productionChannel,
  };
}

type AddressFields = Pick<
  OrderRequest,
  | 'address_id'
  | 'address_unverified'
  | 'floor'
  | 'company'
  | 'company_manager'
  | 'comments'
  | 'userLat'
  | 'userLng'
  | 'formatted_address'
  | 'postCode'
  | 'doorbellname'
  | 'altPhone'
>;

const addressFields = (address: Address): AddressFields => ({
  address_id: address.address_id,
  address_unverified: address.unverified,
  floor: address.floor,
  company: address.company,
  company_manager: address.company_manager,
  comments: address.comments,
  userLat: address.userLat,
  userLng: address.userLng,
  formatted_address: address.formatted_address,
  postCode: address.address_components?.postal_code ?? null,
  doorbellname: address.doorbellname,
  altPhone: address.altPhone,
});

/** Empty address for orders without delivery, because the server always requires these fields. */
const noAddress: AddressFields = {
  address_id: '',
  address_unverified: false,
  floor: '',
  company: '',
  company_manager: '',
  comments: '',
  userLat: '',
  userLng: '',
  formatted_address: '',
  postCode: '',
  doorbellname: '',
  altPhone: '',
};

/** Returns the car to which the store brings the order. */
function carOf({ carTakeAwayPlateNumber, carTakeAwayComments }: AppState['deliveryMethodAddress']) {
  if (!carTakeAwayPlateNumber) return undefined;
  return { carTakeAwayPlateNumber, carTakeAwayComments: carTakeAwayComments ?? undefined };
}

/** Returns day, hour and staff member of a booking. `selectedDineInTable` holds the staff member. */
function bookingOf({ reservations, deliveryMethodAddress }: AppState) {
  const { date, hour } = reservations.reservationSelectedDate ?? {};
  return {
    reservation_hour: hour ?? '',
    reservation_day: date?.day ?? ('' as const),
    reservation_table_id: deliveryMethodAddress.selectedDineInTable?.reservation_table_id ?? null,
  };
}

/** Returns whether the app runs in a frame of another page. Reading `window.top` may be forbidden there. */
function isFramed() {
  try {
    return window.top !== window;
  } catch {
    return true;
  }
}
