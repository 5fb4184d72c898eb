import { inject } from '@angular/core';
import type { Store } from '../../core/records/store';
import { injectState } from '../../core/store/state';
import { StoreSwitch } from '../../ordering/stores/store-switch';

/** For which store a reward or a coupon is taken: the only one there is, else one that the customer chooses. */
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
