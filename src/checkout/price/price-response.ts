import type { Action } from '@ngrx/store';
import { isEmptyObject, omit, pick } from 'es-toolkit';
import { usableGroup, usableStore } from '../../core/data/response-validation';
import type { CartPrices, FinalPriceResponse, PriceTotals } from '../../core/records/cart';
import { SetGroupApp, SetStores } from '../../core/store/app';
import { SetStoreNetworkConnected } from '../../core/store/auth';
import * as cart from '../../core/store/cart';
import { SetRecommendedProducts } from '../../core/store/catalog';
import { SetOrderCouponRules } from '../../core/store/loyalty';
import type { AppState } from '../../core/store/root';
import { type Delivery, deliveryCharge, isDelivered, missingToMinimum } from './delivery-cost';
import type { Fees } from './price-request';
import { markSeen } from './recommendations';

const totalFields = Object.keys({
  subtotal: true,
  grand_total: true,
  grand_total_without_delivery_tips: true,
  cartCustomOptionsTotalPrice: true,
  cartCustomOptionsTotalPriceWithoutTipsAndWrapperTax: true,
  deliveryTipsTotal: true,
  wrapperTaxTotal: true,
  discount_amount: true,
  subTotalNoPromos: true,
  subtotalOfOmittedProductsFromMinOrder: true,
  subtotalOfOmittedCartCustomOptionsFromMinOrder: true,
  points_deducted_from_coupon: true,
  vatLevelsTotals: true,
  vat_total: true,
} satisfies Record<keyof PriceTotals, true>) as (keyof PriceTotals)[];

/** Returns the prices that the cart shows. `fees` are those sent with the request. */
export function cartPricesOf(response: FinalPriceResponse, fees: Fees, delivery: Delivery): CartPrices {
  const includedCost = response.freeDeliveryCostOverAmount ? 0 : Number(fees.cost);
  const prices = { ...pick(response, totalFields), deliveryCost: isDelivered(delivery) ? includedCost : ('' as const) };
  return {
    ...prices,
    minOrder: delivery.terms?.minOrder,
    amountToMinimumOrder: response.ignoreMinOrder ? null : missingToMinimum(delivery, prices),
    currentOrderPoints: response.points,
    deliveryCostReplacedWithPrdMaxDeliveryCharge: deliveryCharge(delivery, prices, response.cart).isProductCharge,
    bagsByAmount: fees.bags,
  };
}

/**
 * Returns the actions that apply a response to the state. Some fields, such as `coupons`, are cleared if the response
 * doesn't contain them. Others, such as `cart`, stay unchanged.
 */
export const actionsFor = (response: FinalPriceResponse, prices: CartPrices, state: AppState): Action[] =>
  [
    response.customerPromotions?.length
      ? new cart.SetCustomerPromotions(response.customerPromotions)
      : new cart.ClearCustomerPromotions(),
    response.checkboxPromotions && new cart.SetCheckboxPromotions(response.checkboxPromotions),
    response.subTotalNoPromos !== undefined && new cart.SetSubtotalNoPromos(response.subTotalNoPromos),
    new SetOrderCouponRules(response.orderCouponRules ?? null),
    new SetStoreNetworkConnected(response.storeNetworkConnected ?? null),
    new cart.SetCustomerActiveCoupons((!state.auth.user?.only_dinein && response.coupons) || []),
    response.cart && (response.cart.length ? new cart.SetCartProducts(response.cart) : new cart.ClearCart()),
    new SetRecommendedProducts(
      markSeen(
        response.recommended_products ?? [],
        response.cart ?? state.cart.products ?? [],
        state.recommendedProducts.recommended_products || [],
      ),
    ),
    new cart.SetCartPrices(
      // Leaves out the totals of an empty cart, which contain at most the delivery cost. They would otherwise appear as
      // the price of the first product that the customer adds.
      (response.cart ?? state.cart.products)?.length ? prices : omit(prices, ['grand_total', 'subtotal']),
    ),
    ...configurationActions(response, state),
  ].filter(action => !!action);

/** Returns the actions that update the settings of group and store, which may change while the app is open. */
function configurationActions(response: FinalPriceResponse, { groupApp, stores, currentStore }: AppState): Action[] {
  const { groupAppUpdatedAttributes: group = {}, storeUpdatedAttributes: store = {} } = response;
  const actions: Action[] = [];
  if (groupApp.groupApp && !isEmptyObject(group))
    actions.push(new SetGroupApp(usableGroup({ ...groupApp.groupApp, ...group })));
  if (stores.stores && !isEmptyObject(store)) {
    const { currentStoreId } = currentStore;
    actions.push(
      new SetStores(
        stores.stores.map(old => (old.store_id === currentStoreId ? usableStore({ ...old, ...store }) : old)),
      ),
    );
  }
  return actions;
}
