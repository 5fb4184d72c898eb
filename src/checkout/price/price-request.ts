import { pick } from 'es-toolkit';
import { baseLanguage } from '../../core/base-language';
import { priceValue } from '../../core/euro';
import type { CartPrices, FinalPriceRequest } from '../../core/records/cart';
import type { Coupon } from '../../core/records/loyalty';
import type { CartProduct } from '../../core/records/product';
import type { AppState } from '../../core/store/root';
import { selectCurrentStore, selectLanguage, selectPlatform } from '../../core/store/selectors';
import { type Delivery, type DeliveryCharge, deliveryCharge } from './delivery-cost';
import { bagsByAmount, extrasToSend, selectBagsByAmount } from './order-extras';

/** Returns everything that affects the price. A new price is requested whenever any of these values changes. */
export const priceInputs = (state: AppState) => ({
  store_id: selectCurrentStore(state)?.store_id,
  group: state.groupApp.groupApp?.group,
  customer: state.auth.user && pick(state.auth.user, customerFields),
  migration_customer_id: state.auth.migration_customer_id,
  cart: state.cart.products,
  options: paidExtras(state),
  coupons: state.cartActiveCoupons.activeCoupons,
  promotions: state.checkboxPromotions.checkboxPromotions,
  payment: state.selectedPaymentMethodID.selectedPaymentMethodID,
  ...pick(state.deliveryMethodAddress, deliveryMethodFields),
  address: pick(state.deliveryMethodAddress.selectedAddress ?? {}, addressFields),
  /** Time that `recalculatePrice()` changes, so that the price is requested again. */
  requestedAt: state.disableFinalPrice.triggerFinalPriceTimestamp,
});

const customerFields = ['customer_id', 'only_dinein', 'catalogZeroPricesMode', 'skipCatalogZeroPricesMode'] as const;
const deliveryMethodFields = [
  'orderPickup',
  'dineIn',
  'selectedDineInTable',
  'selectedPreorderDate',
  'validStores',
] as const;
/** Fields that affect the distance. Others, such as the floor, need no new price. */
const addressFields = ['address_id', 'distance_by_store_id', 'radius_distance_by_store_id'] as const;

/** Returns the chosen extras that affect the price, without comments and free extras. */
const paidExtras = ({ cartCustomerOptions }: AppState) =>
  (cartCustomerOptions.cartCustomerOptions ?? []).flatMap(({ timestamp, choices }) =>
    choices
      .filter(({ price }) => priceValue(price))
      .map(choice => [timestamp, choice.timestamp, choice.price, choice.qty]),
  );

export const selectValidStore = ({ deliveryMethodAddress, currentStore }: AppState) =>
  deliveryMethodAddress.validStores?.find(({ store_id }) => store_id === currentStore.currentStoreId);

export const selectDelivery = (state: AppState): Delivery => ({
  ...pick(state.deliveryMethodAddress, ['orderPickup', 'dineIn']),
  address: state.deliveryMethodAddress.selectedAddress,
  terms: selectValidStore(state),
  usesGrandTotal: selectCurrentStore(state)?.minorderGrandTotal,
});

/**
 * Delivery cost and bags, calculated from the last known totals. If the new totals change them, the price is requested
 * a second time.
 */
export interface Fees extends DeliveryCharge {
  /** Number of bags, for stores that calculate it from the total. */
  bags: number;
}

export function feesOf(state: AppState, totals?: CartPrices | null, lines?: CartProduct[] | null): Fees {
  const delivery = selectDelivery(state);
  const bagOption = selectBagsByAmount(state);
  const bags = bagOption && totals ? bagsByAmount(bagOption, totals, delivery) : 0;
  return { ...deliveryCharge(delivery, totals, lines), bags };
}

/** Returns the request for the price of the current order; `undefined` without a store or group. */
export function buildPriceRequest(state: AppState, fees: Fees): FinalPriceRequest | undefined {
  const store = selectCurrentStore(state);
  const group = state.groupApp.groupApp;
  if (!store?.group || !group) return undefined;
  const { user, migration_customer_id } = state.auth;
  const { orderPickup, dineIn, selectedDineInTable, selectedPreorderDate: slot } = state.deliveryMethodAddress;

  return {
    store_id: store.store_id,
    group: store.group,
    baseLanguage: baseLanguage(group.languages) || 'el',
    selectedLanguage: selectLanguage(state),
    pickup: orderPickup,
    dinein: dineIn,
    dinein_table_id: selectedDineInTable?.table_id ?? null,
    deliveryCost: fees.cost,
    checkboxPromotions: state.checkboxPromotions.checkboxPromotions ?? [],
    cartCustomOptions: extrasToSend(state, fees.bags),
    coupons: user ? withOneTickedCoupon(state.cartActiveCoupons.activeCoupons) : [],
    cart: state.cart.products ?? [],
    preorder: !!slot,
    preorder_day: slot?.date ?? '',
    preorder_time: slot?.hour ?? '',
    migration_customer_id: (user && store.vatBasedCustomerProductsActive && migration_customer_id) || null,
    selectedPaymentMethodID: state.selectedPaymentMethodID.selectedPaymentMethodID ?? undefined,
    selectedAddress: state.deliveryMethodAddress.selectedAddress,
    freeDeliveryCostOverAmount: fees.isFree,
    recommended_products: state.recommendedProducts.recommended_products || [],
    platform: selectPlatform(state) === 'browser' ? 'web' : 'mobile',
    catalogZeroPricesMode: (!user?.skipCatalogZeroPricesMode && user?.catalogZeroPricesMode) || null,
    customer_id: user?.customer_id ?? null,
    orderCouponRules: state.orderCouponRules.orderCouponRules,
    onlyDineInUser: user?.only_dinein ?? null,
  };
}

/** Unticks all coupons except the first ticked one, because an order takes only one. */
const withOneTickedCoupon = (coupons: Coupon[] | null) => {
  const tickedCoupon = coupons?.find(coupon => coupon.couponCheckbox);
  return (
    coupons?.map(coupon =>
      coupon.couponCheckbox && coupon !== tickedCoupon ? { ...coupon, couponCheckbox: false } : coupon,
    ) ?? null
  );
};
