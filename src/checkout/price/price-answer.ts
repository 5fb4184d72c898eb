import type { Action } from '@ngrx/store';
import { isEmptyObject, omit, pick } from 'es-toolkit';
import { usableGroup, usableStore } from '../../core/data/response-validation';
import type { CartPrices, FinalPriceResponse } from '../../core/records/cart';
import { SetGroupApp, SetStores } from '../../core/store/app';
import { SetStoreNetworkConnected } from '../../core/store/auth';
import * as cart from '../../core/store/cart';
import { SetRecommendedProducts } from '../../core/store/catalog';
import { SetOrderCouponRules } from '../../core/store/loyalty';
import type { AppState } from '../../core/store/root';
import { type Delivery, deliveryCharge, isDelivered, missingToMinimum } from './delivery-cost';
import type { Fees } from './price-request';
import { markKnown } from './recommendations';

const totals = [
  'subtotal',
  'grand_total',
  'grand_total_without_delivery_tips',
  'cartCustomOptionsTotalPrice',
  'cartCustomOptionsTotalPriceWithoutTipsAndWrapperTax',
  'deliveryTipsTotal',
  'wrapperTaxTotal',
  'discount_amount',
  'subTotalNoPromos',
  'subtotalOfOmittedProductsFromMinOrder',
  'subtotalOfOmittedCartCustomOptionsFromMinOrder',
  'points_deducted_from_coupon',
  'vatLevelsTotals',
  'vat_total',
] as const satisfies (keyof CartPrices)[];

/** What the cart shows of an answer to a request that carried these dues. */
export function cartPricesOf(answer: FinalPriceResponse, sent: Fees, delivery: Delivery): CartPrices {
  const inTotal = answer.freeDeliveryCostOverAmount ? 0 : Number(sent.cost);
  const prices = { ...pick(answer, totals), deliveryCost: isDelivered(delivery) ? inTotal : ('' as const) };
  return {
    ...prices,
    minOrder: delivery.terms?.minOrder,
    amountToMinimumOrder: answer.ignoreMinOrder ? null : missingToMinimum(delivery, prices),
    currentOrderPoints: answer.points,
    deliveryCostReplacedWithPrdMaxDeliveryCharge: deliveryCharge(delivery, prices, answer.cart).ofProducts,
    bagsByAmount: sent.bags,
  };
}

/** All that an answer changes in the state. What it doesn't speak of stays, but for coupons and customer promotions. */
export const changesOf = (answer: FinalPriceResponse, prices: CartPrices, state: AppState): Action[] =>
  [
    answer.customerPromotions?.length
      ? new cart.SetCustomerPromotions(answer.customerPromotions)
      : new cart.ClearCustomerPromotions(),
    answer.checkboxPromotions && new cart.SetCheckboxPromotions(answer.checkboxPromotions),
    answer.subTotalNoPromos !== undefined && new cart.SetSubtotalNoPromos(answer.subTotalNoPromos),
    new SetOrderCouponRules(answer.orderCouponRules ?? null),
    new SetStoreNetworkConnected(answer.storeNetworkConnected ?? null),
    new cart.SetCustomerActiveCoupons((!state.auth.user?.only_dinein && answer.coupons) || []),
    answer.cart && (answer.cart.length ? new cart.SetCartProducts(answer.cart) : new cart.ClearCart()),
    new SetRecommendedProducts(
      markKnown(
        answer.recommended_products ?? [],
        answer.cart ?? state.cart.products ?? [],
        state.recommendedProducts.recommended_products || [],
      ),
    ),
    new cart.SetCartPrices(
      // The first product would stand beside what delivery costs alone, or beside nothing, as if that were its price.
      (answer.cart ?? state.cart.products)?.length ? prices : omit(prices, ['grand_total', 'subtotal']),
    ),
    ...newConfiguration(answer, state),
  ].filter(action => !!action);

/** Groups and stores may change while the app is open. */
function newConfiguration(answer: FinalPriceResponse, { groupApp, stores, currentStore }: AppState): Action[] {
  const { groupAppUpdatedAttributes: group = {}, storeUpdatedAttributes: store = {} } = answer;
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
