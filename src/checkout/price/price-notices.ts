import { omitBy } from 'es-toolkit';
import type { FinalPriceResponse } from '../../core/records/cart';
import type { CartProduct } from '../../core/records/product';
import type { AppState } from '../../core/store/root';
import { type CouponProblem, rejectedCouponProblem, selectTickedPromotions } from '../coupons/coupon-problem';

/** Results of a price request that the customer has to see. */
export interface PriceNotices {
  /** Reason why the ticked coupon was not accepted, or why it has ended a promotion. */
  problem?: CouponProblem;
  /** A free product that still needs choices. */
  gift?: CartProduct;
}

const isGift = ({ gift, product_coupon_timestamp }: CartProduct) => !!(gift || product_coupon_timestamp);

/** Returns the first new gift for which the customer still has to choose options. */
export function newGift(
  sentLines: readonly CartProduct[],
  returnedLines: readonly CartProduct[],
): CartProduct | undefined {
  return returnedLines.find(
    line =>
      isGift(line) &&
      ((line.options?.length ?? 0) > 1 || line.needsEdit) &&
      !sentLines.some(({ cart_id }) => cart_id === line.cart_id),
  );
}

/**
 * Returns a message if the ticked coupon has ended a promotion. Returns none for the first price after a reload, because
 * the customer has already seen the message.
 */
function endedPromotionProblem(state: AppState, { checkboxPromotions }: FinalPriceResponse): CouponProblem | undefined {
  const isEnded = selectTickedPromotions(state).some(
    ({ promo_id, couponSelected }) =>
      !couponSelected && checkboxPromotions?.some(current => current.promo_id === promo_id && current.couponSelected),
  );
  const key = 'cart.cart-components.checkbox-promotions.promotions-cannot-be-combined-with-the-selected-coupons';
  return isEnded && state.cartPrices.cartPrices ? { messages: [key] } : undefined;
}

export const noticesOf = (state: AppState, response: FinalPriceResponse): PriceNotices =>
  omitBy(
    {
      problem: rejectedCouponProblem(state, response) ?? endedPromotionProblem(state, response),
      gift: newGift(state.cart.products ?? [], response.cart ?? []),
    },
    value => !value,
  );
