import { inject } from '@angular/core';
import type { Store } from '../../core/records/store';
import { injectState } from '../../core/store/state';
import { StoreSwitch } from '../../ordering/stores/store-switch';

/**
 * Returns a function that determines the store for a reward or coupon, and resolves with its `store_id`. If the group
 * has several stores, the customer chooses one.
 */
export function injectChooseStore() {
  const state = injectState();
  const storeSwitch = inject(StoreSwitch);

  return async (isAvailableAt: (store: Store) => boolean): Promise<string | null | undefined> => {
    const stores = state.now(({ stores }) => stores.stores ?? []);
    if (stores.length === 1) return stores[0].store_id;
    if (!stores.length) return undefined;
    return storeSwitch.choose({
      storesForSelection: stores.map(store => ({ ...store, hasTheOffer: isAvailableAt(store) })),
    });
  };
}
