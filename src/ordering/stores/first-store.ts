import type { Store } from '../../core/records/store';

/** Returns the active stores. If the host is the subdomain of a single store, returns only that store. */
export function visibleStores(stores: Store[], host: string | null) {
  const storesOfHost = stores.filter(store => host && store.single_store_subdomain === host);
  return storesOfHost.length ? storesOfHost : stores.filter(store => !store.storeDeactivated);
}

/** Returns the `store_id` in the URL of a catalog. */
export const storeIdInUrl = (path: string) =>
  /^\/(?:catalog|reservationSystem\/reservation-catalog)\/([^/?]+)/.exec(path)?.[1];

/** Returns the first of `preferredIds` that exists, else the first store. */
export function firstStore(stores: Store[], preferredIds: (string | null | undefined)[]) {
  const ids = stores.map(store => store.store_id);
  return preferredIds.find(id => id && ids.includes(id)) ?? ids[0];
}
