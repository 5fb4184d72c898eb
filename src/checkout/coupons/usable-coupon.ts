import type { Coupon } from '../../core/records/loyalty';
import type { CartProduct } from '../../core/records/product';
import { type CouponOrder, couponProblem } from './coupon-problem';

/**
 * Returns the coupon that the checkout offers to a customer who has ticked none. Booking apps prefer a coupon for the
 * booked service.
 */
export function usableCoupon(
  coupons: readonly Coupon[],
  order: CouponOrder,
  cart: readonly CartProduct[],
  isBookingApp: boolean,
) {
  const usableCoupons = coupons.filter(coupon => !couponProblem(coupon, order));
  if (!isBookingApp) return usableCoupons[0];
  const isForBookedService = ({ product_id }: Coupon) => cart.some(line => line.product_id === product_id);
  return usableCoupons.find(isForBookedService) ?? usableCoupons.find(({ product_id }) => !product_id);
}
