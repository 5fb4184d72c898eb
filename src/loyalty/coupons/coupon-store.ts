import { type Signal, computed } from '@angular/core';
import type { Coupon } from '../../core/records/loyalty';
import { injectState } from '../../core/store/state';
import { storeName } from '../../ui/texts/store-name';

/** Returns the name of the coupon's store; empty if the group has only one store. */
export function injectCouponStoreName(coupon: Signal<Coupon>) {
  const state = injectState();
  const stores = state.select(({ stores }) => stores.stores ?? []);
  return computed(() => {
    const store = stores().find(({ store_id }) => store_id === coupon().store_id);
    return store && stores().length > 1 ? storeName(store, state.language()) : '';
  });
}
