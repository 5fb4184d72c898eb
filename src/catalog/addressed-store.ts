import { Location } from '@angular/common';
import { inject } from '@angular/core';
import { ActivatedRoute } from '@angular/router';
import { filter, take } from 'rxjs';
import { SetCurrentStoreId } from '../core/store/app';
import { injectState } from '../core/store/state';
import { StoreSwitch } from '../ordering/stores/store-switch';

/** The page's address may name a store, which then becomes the current one unless that would cost the cart. */
export function injectAddressedStore() {
  const state = injectState();
  const location = inject(Location);
  const choice = inject(StoreSwitch);
  const { store_id } = inject(ActivatedRoute).snapshot.params;
  if (!store_id) return;

  state
    .watch(({ stores }) => stores.stores)
    .pipe(filter(Boolean), take(1))
    .subscribe(async stores => {
      const known = stores.some(store => store.store_id === store_id);
      if (known && (await choice.confirm(store_id))) state.dispatch(new SetCurrentStoreId(store_id));
      // Opened again, an address that names another store than the current one would empty the cart.
      state
        .watch(({ currentStore }) => currentStore.currentStoreId)
        .pipe(filter(current => current !== store_id))
        .subscribe(() => location.replaceState('/catalog'));
    });
}
