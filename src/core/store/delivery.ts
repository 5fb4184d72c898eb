import type { Address, DeliveryArea } from '../records/address';
import type { DineInTable, FixedPointAddress, PreorderDate, PreorderDays, ValidStore } from '../records/delivery';
import { ClearUser } from './auth';
import { nil, clearableFlag, slice } from './slice';

/** `orderPickup` and `dineIn` are both false for delivery, and both null until the customer has chosen. */
const delivery = slice({
  orderPickup: nil<boolean>(),
  dineIn: nil<boolean>(),
  /** Address that becomes `selectedAddress` after the server has checked it. */
  checkSelectedAddress: nil<Address>(),
  openNotValidAddressModal: clearableFlag(),
  openSelectStorePopupDelivery: clearableFlag(),
  selectedAddress: nil<Address>(),
  selectedDineInTable: nil<DineInTable>(),
  selectedAddressLoading: clearableFlag(),
  validStores: nil<ValidStore[]>(),
  validDeliveryAreas: nil<DeliveryArea[]>(),
  selectedPreorderDate: nil<PreorderDate>(),
  /** True if choosing a delivery method should open the catalog. */
  navigationOnDeliveryMethodChange: clearableFlag(),
  preorderResponse: nil<PreorderDays>(),
  fixedPointsAddresses: nil<FixedPointAddress[]>(),
  /** Milliseconds since the epoch, as text. */
  dineInOrderStartTimestamp: nil<string>(),
  noLocationDineInModalOpen: nil<'opened' | 'loading' | 'closed'>(),
  /** Set only if a take-away order is brought to the customer's car. */
  carTakeAwayPlateNumber: nil<string>(),
  carTakeAwayComments: nil<string>(),
});
export const deliveryMethodAddressReducer = delivery.reducer;
export const SetOrderPickup = delivery.set('[DELIVERY METHOD ADDRESS] Set Order Pickup', 'orderPickup');
export const SetDineIn = delivery.set('[DELIVERY METHOD ADDRESS] Set Dine In', 'dineIn');
export const SetDineInOrderStartTimestamp = delivery.set(
  '[DELIVERY METHOD ADDRESS] Set Dine In Order Start Timestamp',
  'dineInOrderStartTimestamp',
);
export const SetNoLocationDineInModalOpen = delivery.set(
  '[DELIVERY METHOD ADDRESS]  Set No Location Dine In Modal Open',
  'noLocationDineInModalOpen',
);
export const SetSelectedAddress = delivery.set('[DELIVERY METHOD ADDRESS]  Set Selected Address', 'selectedAddress');
export const SetSelectedDineInTableDate = delivery.set(
  '[DELIVERY METHOD ADDRESS]  Set Selected Dine In Table Date',
  'selectedDineInTable',
);
export const SetCheckSelectedAddress = delivery.set(
  '[DELIVERY METHOD ADDRESS]  Set Check Selected Address',
  'checkSelectedAddress',
);
export const SetSelectedAddressLoading = delivery.set(
  '[DELIVERY METHOD ADDRESS]  Set Selected Address Loading',
  'selectedAddressLoading',
);
export const SetValidStores = delivery.set('[DELIVERY METHOD ADDRESS]  Set Valid Stores', 'validStores');
export const SetValidDeliveryAreas = delivery.set(
  '[DELIVERY METHOD ADDRESS]  Set Valid Delivery Areas',
  'validDeliveryAreas',
);
export const SetSelectedPreorderDate = delivery.set(
  '[DELIVERY METHOD ADDRESS]  Set Selected Preorder Date',
  'selectedPreorderDate',
);
export const SetPreorderResponse = delivery.set('[DELIVERY METHOD ADDRESS]  Set Preorder Response', 'preorderResponse');
export const SetNavigationOnDeliveryMethodChanged = delivery.set(
  '[DELIVERY METHOD ADDRESS] Set Navigation On Delivery Method Changed',
  'navigationOnDeliveryMethodChange',
);
export const SetFixedPointsAddresses = delivery.set(
  '[DELIVERY METHOD ADDRESS] Set Fixed Points Addresses',
  'fixedPointsAddresses',
);
export const SetCarTakeawayPlateNumber = delivery.set(
  '[DELIVERY METHOD ADDRESS] Set Car Takeaway plate number',
  'carTakeAwayPlateNumber',
);
export const SetCarTakeawayComments = delivery.set(
  '[DELIVERY METHOD ADDRESS] Set Car Takeaway comments',
  'carTakeAwayComments',
);
export const DeliveryMethodAddressClearState = delivery.clear(
  '[DELIVERY METHOD ADDRESS]  Clear State',
  'orderPickup',
  'dineIn',
  'selectedAddress',
  'checkSelectedAddress',
  'openNotValidAddressModal',
  'openSelectStorePopupDelivery',
  'selectedDineInTable',
  'selectedAddressLoading',
  'validStores',
  'validDeliveryAreas',
  'selectedPreorderDate',
  'navigationOnDeliveryMethodChange',
  'preorderResponse',
  'fixedPointsAddresses',
  'dineInOrderStartTimestamp',
);
// After a sign-out, the delivery method may stay in the state, but not the data of the customer's car.
delivery.resetOn(ClearUser, 'carTakeAwayPlateNumber', 'carTakeAwayComments');

// The app doesn't dispatch these actions. They are for external code that uses the state.
export const SetOpenNotValidAddressModal = delivery.set(
  '[DELIVERY METHOD ADDRESS]  Set Open Not Valid Address Modal',
  'openNotValidAddressModal',
);
export const SetOpenSelectStorePopupDelivery = delivery.set(
  '[DELIVERY METHOD ADDRESS]  Set Open Select Store Popup Delivery',
  'openSelectStorePopupDelivery',
);
