import type { FinalPriceRequest, FinalPriceResponse } from '../src/core/records/cart';
import type { Call } from './call';

/** An empty cart costs nothing. */
export function finalPrice({ body }: Call<Partial<FinalPriceRequest>>): FinalPriceResponse {
  if (body.cart?.length) return { success: false, comment_id: 'errorMessages.general_error' };
  return {
    success: true,
    cart: [],
    coupons: [],
    customerPromotions: [],
    checkboxPromotions: [],
    recommended_products: [],
    subTotalNoPromos: 0,
    subtotal: '0.00',
    discount_amount: '0.00',
    grand_total: '0.00',
    grand_total_without_delivery_tips: '0.00',
    cartCustomOptionsTotalPrice: '0.00',
    cartCustomOptionsTotalPriceWithoutTipsAndWrapperTax: '0.00',
    deliveryTipsTotal: '0.00',
    wrapperTaxTotal: '0.00',
    subtotalOfOmittedProductsFromMinOrder: '0.00',
    subtotalOfOmittedCartCustomOptionsFromMinOrder: '0.00',
    freeDeliveryCostOverAmount: body.freeDeliveryCostOverAmount,
    points: 0,
  };
}
