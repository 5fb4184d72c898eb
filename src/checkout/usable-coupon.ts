import type { Coupon } from '../core/records/loyalty';
import type { CartProduct } from '../core/records/product';

/** The coupon that a customer is reminded of. Where services are booked, one for something in the cart comes first. */
export function usableCoupon(coupons: readonly Coupon[], cart: readonly CartProduct[], bookings: boolean) {
  const usable = coupons.filter(({ validDate, validCombo, validMinOrder }) => validDate && validCombo && validMinOrder);
  if (!bookings) return usable[0];
  const fits = ({ product_id }: Coupon) => cart.some(line => line.product_id === product_id);
  return usable.find(fits) ?? usable.find(({ product_id }) => !product_id);
}
