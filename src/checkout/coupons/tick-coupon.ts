import type { Action } from '@ngrx/store';
import { omit } from 'es-toolkit';
import type { Coupon } from '../../core/records/loyalty';
import { SetCartProducts, SetCustomerActiveCoupons } from '../../core/store/cart';
import type { AppState } from '../../core/store/root';
import { selectOwnCoupons } from './coupon-problem';

/**
 * Returns the actions that tick or untick a coupon. An order takes only one coupon, so the others are unticked. In
 * booking apps, a coupon for the booked service makes that service free.
 */
export const tickCoupon =
  ({ timestamp, product_id }: Coupon, isTicked: boolean) =>
  (state: AppState): Action[] => {
    // Reads the coupons from the state, because a price response may have replaced them since this coupon was shown.
    const coupons = selectOwnCoupons(state).map(coupon => ({
      ...coupon,
      couponCheckbox: coupon.timestamp === timestamp && isTicked,
    }));
    const [service] = state.cart.products ?? [];
    const isFree = isTicked && !!product_id && product_id === service?.product_id;
    const changes: Action[] = [new SetCustomerActiveCoupons(coupons)];
    if (!state.groupApp.groupApp?.active_reservation_app || !service || isFree === !!service.gift) return changes;
    const line = isFree
      ? { ...service, gift: true, includedInPromotion: true }
      : omit(service, ['gift', 'includedInPromotion']);
    return [...changes, new SetCartProducts([line])];
  };
