import { Location } from '@angular/common';
import { inject } from '@angular/core';
import { takeUntilDestroyed } from '@angular/core/rxjs-interop';
import { Observable, defer, filter, finalize, map, switchMap, take } from 'rxjs';
import { injectState } from '../core/store/state';
import { storeInAddress } from '../ordering/stores/first-store';
import { StoreSwitch } from '../ordering/stores/store-switch';

/** The page's address may name a store, which then becomes the current one unless that would cost the cart. */
export function injectAddressedStore(page = '/catalog') {
  const state = injectState();
  const location = inject(Location);
  const storeSwitch = inject(StoreSwitch);
  const currentStoreId = state.watch(({ currentStore }) => currentStore.currentStoreId).pipe(filter(Boolean));
  const exists = (store_id: string) =>
    !!state.now(appState => appState.stores.stores)?.some(store => store.store_id === store_id);
  // The router says nothing of an address that it has led to before, although another one stood there since.
  const paths = new Observable<string>(listener => {
    listener.next(location.path());
    return location.onUrlChange(() => listener.next(location.path()));
  });

  paths
    .pipe(
      map(storeInAddress),
      filter(Boolean),
      // A starting app opens its first store before the address can ask for another.
      switchMap(store_id =>
        currentStoreId.pipe(
          take(1),
          map(() => store_id),
        ),
      ),
      switchMap(store_id =>
        defer(async () => {
          if (exists(store_id)) await storeSwitch.change(store_id);
          return store_id;
        }).pipe(
          // When the customer goes on elsewhere, the question closes.
          finalize(() => storeSwitch.takeBack()),
        ),
      ),
      // Opened again, an address that names another store than the current one would ask again.
      switchMap(store_id => currentStoreId.pipe(filter(id => id !== store_id))),
      takeUntilDestroyed(),
    )
    .subscribe(() => location.replaceState(page));
}
