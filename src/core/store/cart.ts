import type {
  CartCustomerOption,
  CartCustomOption,
  CartPrices,
  CheckboxPromotion,
  CustomerPromotion,
} from '../records/cart';
import type { Coupon } from '../records/loyalty';
import type { CartProduct } from '../records/product';
import type { Amount, Timestamp } from '../records/scalars';
import { ClearUser, EndVisit } from './auth';
import { EndOrder } from './checkout';
import { nil, removeFirst, slice } from './slice';

const cart = slice({
  products: nil<CartProduct[]>(),
  validatingCartLoading: false,
  /** The app doesn't use the next three fields. They are for external code that uses the state. */
  promoCartNoCouponTimestamp: nil<Timestamp>(),
  preorderOnlyNoCouponTimestamp: nil<Timestamp>(),
  onlinePaymentOnlyNoCouponTimestamp: nil<Timestamp>(),
  onlyAvailableForPreorderCartProductsById: nil<Record<string, boolean>>(),
});
export const cartReducer = cart.reducer;
export const SetCartProducts = cart.set('[CART] Set Cart Products', 'products');
export const AddUpdateCartProductItem = cart.upsert('[CART] Add Update Cart Product Item', 'products', 'cart_id');
export const DeleteCartProductItem = cart.on<Pick<CartProduct, 'cart_id'>>(
  '[CART] Delete Cart Product Item',
  (state, { cart_id }) =>
    state.products?.some(line => line.cart_id === cart_id)
      ? { ...state, products: removeFirst(state.products, line => line.cart_id === cart_id) }
      : state,
);
export const ClearCart = cart.clear('[CART] Clear Cart', 'products');
export const SetValidatingCartLoading = cart.set('[CART] Set Validating Cart Loading', 'validatingCartLoading');
export const SetOnlyAvailableForPreorderCartProducts = cart.set(
  '[CART] Set Only Available For Preorder Cart Products',
  'onlyAvailableForPreorderCartProductsById',
);

const prices = slice({ cartPrices: nil<CartPrices>() });
export const cartPricesReducer = prices.reducer;
export const SetCartPrices = prices.set('[CART PRICES] Set Cart Prices', 'cartPrices');

/** Options for the whole order, such as a tip, with the customer's choices. */
const optionSelections = slice({ cartCustomOptionsSelections: nil<CartCustomOption[]>() });
export const cartCustomOptionsSelectionsReducer = optionSelections.reducer;
export const AddUpdateCustomOptionSelection = optionSelections.upsert(
  '[CART CUSTOM OPTIONS SELECTIONS] Add Update Custom Option Selection',
  'cartCustomOptionsSelections',
  'timestamp',
);
export const ClearCartCustomOptionsSelection = optionSelections.clear(
  '[CART CUSTOM OPTIONS SELECTIONS] Clear Cart Custom Options Selection',
  'cartCustomOptionsSelections',
);
optionSelections.resetOn(EndVisit);
optionSelections.resetOn(EndOrder);

/** Selected options for the whole order, as the app sends them to the server. */
const customerOptions = slice({
  cartCustomerOptions: nil<CartCustomerOption[]>(),
  notValidCustomOptions: [] as CartCustomOption[],
});
export const cartCustomerOptionsReducer = customerOptions.reducer;
export const SetCartCustomerOptions = customerOptions.set(
  '[CART CUSTOMER OPTIONS] Set Cart Customer Options',
  'cartCustomerOptions',
);
customerOptions.resetOn(EndVisit);
customerOptions.resetOn(EndOrder);

const checkboxPromotions = slice({ checkboxPromotions: nil<CheckboxPromotion[]>(), subTotalNoPromos: nil<Amount>() });
export const checkboxPromotionsReducer = checkboxPromotions.reducer;
export const SetCheckboxPromotions = checkboxPromotions.set(
  '[CHECKBOX PROMOTIONS] Set Checkbox Promotions',
  'checkboxPromotions',
);
export const SetSubtotalNoPromos = checkboxPromotions.set(
  '[CHECKBOX PROMOTIONS] Set Subtotal No Promos',
  'subTotalNoPromos',
);
checkboxPromotions.resetOn(EndVisit);
checkboxPromotions.resetOn(EndOrder);

const promotions = slice({ customerPromotions: nil<CustomerPromotion[]>() });
export const customerPromotionsReducer = promotions.reducer;
export const SetCustomerPromotions = promotions.set(
  '[CUSTOMER PROMOTIONS] Set Customer Promotions',
  'customerPromotions',
);
export const ClearCustomerPromotions = promotions.clear(
  '[CUSTOMER PROMOTIONS] Clear Customer Promotions',
  'customerPromotions',
);
promotions.resetOn(ClearUser);

const coupons = slice({ activeCoupons: nil<Coupon[]>() });
export const cartActiveCouponsReducer = coupons.reducer;
export const SetCustomerActiveCoupons = coupons.set('[COUPONS] Set Customer Active Coupons', 'activeCoupons');
coupons.resetOn(ClearUser);
coupons.resetOn(EndOrder);

const finalPrice = slice({
  /** True while the server calculates the final price. */
  disableFinalPrice: false,
  triggerFinalPriceTimestamp: nil<Timestamp>(),
});
export const disableFinalPriceReducer = finalPrice.reducer;
export const SetDisableFinalPrice = finalPrice.set(
  '[DISABLE FINAL PRICE] Set Disable Final Price',
  'disableFinalPrice',
);
export const DisableFinalPriceSetTriggerFinalPriceTimestamp = finalPrice.set(
  '[DISABLE FINAL PRICE] Set  Trigger Final Price Timestamp',
  'triggerFinalPriceTimestamp',
);
/** Returns an action that makes the server calculate the price again, although the cart has not changed. */
export const recalculatePrice = () => new DisableFinalPriceSetTriggerFinalPriceTimestamp(`${Date.now()}`);

// The app doesn't dispatch these actions. They are for external code that uses the state.
export const SetPromoCartNoCouponTimestamp = cart.set(
  '[CART] Set Promo Cart No Coupon Timestamp',
  'promoCartNoCouponTimestamp',
);
export const SetPreorderOnlyNoCouponTimestamp = cart.set(
  '[CART] Set Preorder Only No Coupon Timestamp',
  'preorderOnlyNoCouponTimestamp',
);
export const SetOnlinePaymentOnlyNoCouponTimestamp = cart.set(
  '[CART] Set Online Payment Only No Coupon Timestamp',
  'onlinePaymentOnlyNoCouponTimestamp',
);
export const SetNotValidCustomOptions = customerOptions.set(
  '[CART CUSTOMER OPTIONS] Set Not Valid Custom Options',
  'notValidCustomOptions',
);
export const ClearCartCustomerOptions = customerOptions.clear(
  '[CART CUSTOMER OPTIONS] Clear Cart Customer Options',
  'cartCustomerOptions',
);
