import { type Signal, computed } from '@angular/core';
import type { Coupon } from '../../core/records/loyalty';
import { injectState } from '../../core/store/state';
import { storeName } from '../../ui/texts/store-name';

/** The name of the store for which a coupon is, where the group has several. */
export function injectCouponStoreName(coupon: Signal<Coupon>) {
  const state = injectState();
  const stores = state.select(({ stores }) => stores.stores ?? []);
  return computed(() => {
    const store = stores().find(({ store_id }) => store_id === coupon().store_id);
    return store && stores().length > 1 ? storeName(store, state.language()) : '';
  });
}
