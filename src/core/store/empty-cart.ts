import { Action } from '@ngrx/store';
import { ClearCart, SetCustomerActiveCoupons } from './cart';
import type { AppState } from './root';

/** Returns actions that empty the cart and deselect the coupons for its products. */
export function emptyCart({ cart, cartActiveCoupons }: AppState): Action[] {
  const products = new Set(cart.products?.map(line => line.product_id));
  const coupons = cartActiveCoupons.activeCoupons?.map(coupon =>
    coupon.product_id && products.has(coupon.product_id) ? { ...coupon, couponCheckbox: false } : coupon,
  );
  return [...(coupons ? [new SetCustomerActiveCoupons(coupons)] : []), new ClearCart()];
}
