import { combineReducers } from '@ngrx/store';
import { mapValues, omit, pick, pickBy } from 'es-toolkit';
import { EndOrder } from './checkout';
import { type AppState, reducers } from './root';
import { forgetCustomer } from './sign-out';

/** Slices that never hold anything of a customer's. */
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
 * All other fields that outlive a customer. A new field is missing here, unless it starts afresh with `resetOn`: think
 * of the next person at this device before you name it.
 */
const keptFields = {
  // How the session itself stands.
  auth: [
    'logoutFlagTimestamp',
    'loginLoading',
    'internetConnectedFlag',
    'lumoUpdateErrorFlag',
    'freshLogin',
    'triggerRenewTokenTimestamp',
    'storeNetworkConnected',
  ],
  // The cart stays, and with it the product that is being put together.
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
  // Worked out anew for the next customer.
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
  // What the store or the group offers.
  selectedPaymentMethodID: ['selectedPaymentMethodID'],
  catalog: [
    'catalog',
    'allCategories',
    'catalogUnfiltered',
    'allCategoriesMarketCardsDesign',
    'hyperCategoriesSelectionModalOpened',
  ],
  deliveryMethodAddress: ['noLocationDineInModalOpen'],
  loyaltySystem: ['campaignsArray', 'hallOfFame', 'groupContests', 'latestContestWinners'],
  // A link may have opened the app on a device whose session is just found to be over.
  branchLinkData: ['branchLinkData', 'coupon_rule_id', 'affiliate_coupon_code', 'timestamp'],
} satisfies { [S in keyof AppState]?: (keyof AppState[S])[] };

const keptWithOrder = {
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

/** The fields that still hold what Anna has left in them. */
function fieldsOfAnna(keepOrder: boolean) {
  const state = omit(forgetCustomer(keepOrder).reduce(reduce, stateOfAnna), withoutCustomerData);
  const fields = mapValues(state, slice => Object.keys(pickBy(slice as object, value => value === 'Anna')));
  return pickBy(fields, names => names.length > 0);
}

it('leaves nothing of one customer for the next', () => {
  expect(fieldsOfAnna(false)).toEqual(keptFields);
});

it('keeps the order of whoever only changes the account', () => {
  expect(fieldsOfAnna(true)).toEqual({ ...keptFields, ...keptWithOrder });
});

it('leaves nothing that was said of one order for the next, save how to get it', () => {
  const state = reduce(stateOfAnna, new EndOrder());
  const orderSlices = Object.keys(omit(keptWithOrder, ['auth', 'deliveryMethodAddress'])) as (keyof AppState)[];
  expect(pick(state, orderSlices)).toEqual(pick(initialState, orderSlices));
});

it('counts who has left, not a session that was over before it was known whose it was', () => {
  const visits = (loginState: AppState['auth']['loginState']) =>
    forgetCustomer().reduce(reduce, { ...initialState, auth: { ...initialState.auth, loginState } }).auth.visits;
  expect(visits('login_completed')).toBe(1);
  expect(visits('login_loading')).toBe(0);
});
