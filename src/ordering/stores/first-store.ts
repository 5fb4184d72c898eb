import type { Store } from '../../core/records/store';

/** The stores that customers see: at a store's own host that store alone, elsewhere all active ones. */
export function openStores(stores: Store[], host: string | null) {
  const storesOfHost = stores.filter(store => host && store.single_store_subdomain === host);
  return storesOfHost.length ? storesOfHost : stores.filter(store => !store.storeDeactivated);
}

/** The store that an address of a catalog names. */
export const storeInAddress = (path: string) =>
  /^\/(?:catalog|reservationSystem\/reservation-catalog)\/([^/?]+)/.exec(path)?.[1];

/** The first wish that can be had, else the first store. */
export function firstStore(stores: Store[], preferredIds: (string | null | undefined)[]) {
  const ids = stores.map(store => store.store_id);
  return preferredIds.find(id => id && ids.includes(id)) ?? ids[0];
}
