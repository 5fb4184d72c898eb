import { Location } from '@angular/common';
import { inject } from '@angular/core';
import { takeUntilDestroyed } from '@angular/core/rxjs-interop';
import { Observable, defer, filter, finalize, map, switchMap, take } from 'rxjs';
import { injectState } from '../core/store/state';
import { storeIdInUrl } from '../ordering/stores/first-store';
import { StoreSwitch } from '../ordering/stores/store-switch';

/**
 * Selects the store named in the URL, unless the customer refuses because it would clear the cart. Then removes the
 * store from the URL.
 */
export function injectStoreFromUrl(page = '/catalog') {
  const state = injectState();
  const location = inject(Location);
  const storeSwitch = inject(StoreSwitch);
  const currentStoreId = state.watch(({ currentStore }) => currentStore.currentStoreId).pipe(filter(Boolean));
  const exists = (store_id: string) =>
    !!state.now(appState => appState.stores.stores)?.some(store => store.store_id === store_id);
  // The router emits nothing for a URL to which it has navigated before, even if the URL was different in between.
  const paths = new Observable<string>(listener => {
    listener.next(location.path());
    return location.onUrlChange(() => listener.next(location.path()));
  });

  paths
    .pipe(
      map(storeIdInUrl),
      filter(Boolean),
      // While the app is starting, it first opens its own store.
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
          // Closes the question when the customer navigates elsewhere.
          finalize(() => storeSwitch.closeConfirmation()),
        ),
      ),
      // Otherwise a reload would ask again for the store that the customer has refused.
      switchMap(store_id => currentStoreId.pipe(filter(id => id !== store_id))),
      takeUntilDestroyed(),
    )
    .subscribe(() => location.replaceState(page));
}
