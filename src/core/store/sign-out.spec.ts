import { combineReducers } from '@ngrx/store';
import { mapValues, omit, pick, pickBy } from 'es-toolkit';
import { EndOrder } from './checkout';
import { type AppState, reducers } from './root';
import { forgetCustomer } from './sign-out';

/** Slices that never contain data of a customer. */
const withoutCustomerData = [
  'appInitLoading',
  'developerMode',
  'groupApp',
  'windowInfo',
  'stores',
  'currentStore',
  'platformInfo',
  'requestsErrorHandling',
  'staticPages',
  'hyperCategories',
  'verticalCategory',
  'productDetailsDimensions',
  'firebaseRecaptcha',
  'manuallyTriggerFinalPriceCheckAddress',
] satisfies (keyof AppState)[];

/**
 * Fields of all other slices that keep their values after a sign-out. A new field makes the test fail until you reset
 * it with `resetOn` or add it here. Add it only if the next person at this device may see it.
 */
const keptFields = {
  // State of the app and the session, without data of a customer.
  auth: [
    'logoutFlagTimestamp',
    'loginLoading',
    'internetConnectedFlag',
    'lumoUpdateErrorFlag',
    'freshLogin',
    'triggerRenewTokenTimestamp',
    'storeNetworkConnected',
  ],
  // The cart and the open product stay.
  cart: [
    'products',
    'validatingCartLoading',
    'promoCartNoCouponTimestamp',
    'preorderOnlyNoCouponTimestamp',
    'onlinePaymentOnlyNoCouponTimestamp',
    'onlyAvailableForPreorderCartProductsById',
  ],
  selectedProduct: [
    'selectedProductsArray',
    'selectedProductsTotalPricesArray',
    'selectedProductsPointsToEarnArray',
    'recalculateProductPreorderAvailabilityTimestamp',
    'clearSelectedBundleChoiceObject',
    'openProductDetailsModalAppComponentProductId',
  ],
  optionStepper: ['selectedProductOptionStepsBySelectedProductId'],
  productOptionsValidation: [
    'lastValidTimestampBySelectedProductId',
    'optionValidationsBySelectedProductId',
    'openProductModalBundleChoice',
    'bundleOptionLoadingArray',
  ],
  // The app updates these values for the next customer.
  cartPrices: ['cartPrices'],
  disableFinalPrice: ['disableFinalPrice', 'triggerFinalPriceTimestamp'],
  completeOrderValidation: ['lastValidTimestamp', 'completeOrderValidations'],
  recommendedProducts: ['recommended_products'],
  paymentGateWays: [
    'paymentGateWays',
    'cartPaymentGateWays',
    'allStoresPaymentGateways',
    'showPaymentCards',
    'showPaymentCardsAdminOnly',
    'showPaymentCardsCustomerOnly',
  ],
  // The payment method stays selected.
  selectedPaymentMethodID: ['selectedPaymentMethodID'],
  // Data of the store or the group.
  catalog: [
    'catalog',
    'allCategories',
    'catalogUnfiltered',
    'allCategoriesMarketCardsDesign',
    'hyperCategoriesSelectionModalOpened',
  ],
  deliveryMethodAddress: ['noLocationDineInModalOpen'],
  loyaltySystem: ['campaignsArray', 'hallOfFame', 'groupContests', 'latestContestWinners'],
  // If a link opens the app and the session has expired, the link must still work.
  branchLinkData: ['branchLinkData', 'coupon_rule_id', 'affiliate_coupon_code', 'timestamp'],
} satisfies { [S in keyof AppState]?: (keyof AppState[S])[] };

const keptOnAccountSwitch = {
  auth: ['visits', ...keptFields.auth],
  orderComments: ['generalComments'],
  cartCustomOptionsSelections: ['cartCustomOptionsSelections'],
  cartCustomerOptions: ['cartCustomerOptions', 'notValidCustomOptions'],
  checkboxPromotions: ['checkboxPromotions', 'subTotalNoPromos'],
  deliveryMethodAddress: [
    'orderPickup',
    'dineIn',
    'checkSelectedAddress',
    'openNotValidAddressModal',
    'openSelectStorePopupDelivery',
    'selectedAddress',
    'selectedDineInTable',
    'selectedAddressLoading',
    'validStores',
    'validDeliveryAreas',
    'selectedPreorderDate',
    'navigationOnDeliveryMethodChange',
    'preorderResponse',
    'fixedPointsAddresses',
    'dineInOrderStartTimestamp',
    'noLocationDineInModalOpen',
  ],
} satisfies { [S in keyof AppState]?: (keyof AppState[S])[] };

const reduce = combineReducers(reducers);
const initialState = reduce(undefined, { type: 'start' });
const stateOfAnna = mapValues(initialState, slice => mapValues(slice, () => 'Anna')) as unknown as AppState;

/** Returns the fields that still contain Anna's values after the sign-out. */
function fieldsOfAnna(keepOrder: boolean) {
  const state = omit(forgetCustomer(keepOrder).reduce(reduce, stateOfAnna), withoutCustomerData);
  const fields = mapValues(state, slice => Object.keys(pickBy(slice as object, value => value === 'Anna')));
  return pickBy(fields, names => names.length > 0);
}

it('removes all data of a customer at sign-out', () => {
  expect(fieldsOfAnna(false)).toEqual(keptFields);
});

it('keeps the order type, extras and comments when a guest switches from a table’s account to their own', () => {
  expect(fieldsOfAnna(true)).toEqual({ ...keptFields, ...keptOnAccountSwitch });
});

it('resets the extras, comments and selected promotions once the order has been sent', () => {
  const state = reduce(stateOfAnna, new EndOrder());
  const orderSlices = Object.keys(omit(keptOnAccountSwitch, ['auth', 'deliveryMethodAddress'])) as (keyof AppState)[];
  expect(pick(state, orderSlices)).toEqual(pick(initialState, orderSlices));
});

it('counts ended visits in `visits`: a sign-out ends one, an expired session at the start of the app does not', () => {
  const visitsAfterSignOut = (loginState: AppState['auth']['loginState']) =>
    forgetCustomer().reduce(reduce, { ...initialState, auth: { ...initialState.auth, loginState } }).auth.visits;
  expect(visitsAfterSignOut('login_completed')).toBe(1);
  expect(visitsAfterSignOut('login_loading')).toBe(0);
});
