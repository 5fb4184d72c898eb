import { omitBy } from 'es-toolkit';
import type { FinalPriceResponse } from '../../core/records/cart';
import type { CartProduct } from '../../core/records/product';
import type { AppState } from '../../core/store/root';
import { type CouponProblem, rejectedCouponProblem } from '../coupons/coupon-problem';

/** What has come with a price that the customer did not ask for. */
export interface PriceNotices {
  /** The ticked coupon was not taken. */
  problem?: CouponProblem;
  /** A product for nothing, which still needs choices. */
  gift?: CartProduct;
}

const isGift = ({ gift, product_coupon_timestamp }: CartProduct) => !!(gift || product_coupon_timestamp);

/** New is what the order did not have when it was sent. */
export function newGift(sent: readonly CartProduct[], lines: readonly CartProduct[]): CartProduct | undefined {
  return lines.find(
    line =>
      isGift(line) &&
      ((line.options?.length ?? 0) > 1 || line.needsEdit) &&
      !sent.some(({ cart_id }) => cart_id === line.cart_id),
  );
}

export const noticesOf = (state: AppState, response: FinalPriceResponse): PriceNotices =>
  omitBy(
    { problem: rejectedCouponProblem(state, response), gift: newGift(state.cart.products ?? [], response.cart ?? []) },
    value => !value,
  );
