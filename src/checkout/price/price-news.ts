import { omitBy } from 'es-toolkit';
import type { FinalPriceResponse } from '../../core/records/cart';
import type { CartProduct } from '../../core/records/product';
import type { AppState } from '../../core/store/root';
import { type CouponProblem, droppedCoupon } from '../coupons/coupon-problem';

/** What has come with a price that the customer did not ask for. */
export interface PriceNews {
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

export const newsOf = (order: AppState, answer: FinalPriceResponse): PriceNews =>
  omitBy(
    { problem: droppedCoupon(order, answer), gift: newGift(order.cart.products ?? [], answer.cart ?? []) },
    value => !value,
  );
