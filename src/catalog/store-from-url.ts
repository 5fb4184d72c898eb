import { Location } from '@angular/common';
import { inject } from '@angular/core';
import { takeUntilDestroyed } from '@angular/core/rxjs-interop';
import { Observable, defer, filter, finalize, map, switchMap, take } from 'rxjs';
import { injectState } from '../core/store/state';
import { storeIdInUrl } from '../ordering/stores/first-store';
import { StoreSwitch } from '../ordering/stores/store-switch';

/**
 * Selects the store named in the URL. If the customer refuses, because the cart would be cleared, removes the store
 * from the URL.
 */
export function injectStoreFromUrl(page = '/catalog') {
  const state = injectState();
  const location = inject(Location);
  const storeSwitch = inject(StoreSwitch);
  const currentStoreId = state.watch(({ currentStore }) => currentStore.currentStoreId).pipe(filter(Boolean));
  const storeExists = (store_id: string) =>
    !!state.now(appState => appState.stores.stores)?.some(store => store.store_id === store_id);
  // Listens to `Location` instead of the router. The router ignores a URL that equals the last one it has opened, even
  // if `replaceState` has changed the URL since.
  const paths = new Observable<string>(listener => {
    listener.next(location.path());
    return location.onUrlChange(() => listener.next(location.path()));
  });

  paths
    .pipe(
      map(storeIdInUrl),
      filter(Boolean),
      // Waits until the app has selected the store with which it starts.
      switchMap(store_id =>
        currentStoreId.pipe(
          take(1),
          map(() => store_id),
        ),
      ),
      switchMap(store_id =>
        defer(async () => {
          if (storeExists(store_id)) await storeSwitch.change(store_id);
          return store_id;
        }).pipe(
          // If the customer navigates elsewhere, closes the question about the change of store.
          finalize(() => storeSwitch.closeConfirmation()),
        ),
      ),
      // Removes the store from the URL if it isn't the current one. Otherwise, a reload would try to select it again.
      switchMap(store_id => currentStoreId.pipe(filter(id => id !== store_id))),
      takeUntilDestroyed(),
    )
    .subscribe(() => location.replaceState(page));
}
