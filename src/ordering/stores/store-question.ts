import type { ValidStore } from '../../core/records/delivery';
import type { Store } from '../../core/records/store';
import { searchable } from '../../ui/texts/searchable';
import { storeAddress, storeName } from '../../ui/texts/store-name';

/** A store with what the caller says about it, such as why it can't be chosen. */
export interface SelectableStore extends Store {
  hasTheOffer?: boolean;
  supported?: boolean;
}

/** What a store is chosen for; for its catalog when nothing is said. */
export interface StoreChoiceOptions {
  mode?: 'take-away' | 'car-take-away';
  /** One of those that deliver to the address: to the one in use, unless others are given. */
  showValidStores?: boolean;
  validStores?: ValidStore[];
  /** One of these, if it takes part in the offer, saves cards or has tables. */
  storesForSelection?: SelectableStore[];
  forSaveCard?: boolean;
  forDineinSelection?: boolean;
  /** Puts the choice into effect; the chooser stays open where that is turned down. */
  accept?: (store_id: string) => Promise<boolean>;
}

/** The stores to choose from. */
export function storesFor(
  { mode, showValidStores, storesForSelection }: StoreChoiceOptions,
  all: Store[],
  valid: ValidStore[] | null,
): SelectableStore[] {
  if (storesForSelection) return storesForSelection;
  if (showValidStores) return all.filter(({ store_id }) => valid?.some(store => store.store_id === store_id));
  if (!mode) return all;
  return withPickup(all).filter(store => mode === 'take-away' || store.carTakeawayActive);
}

export const withPickup = (stores: SelectableStore[]) => stores.filter(store => !store.disableOrderPickup);

export const findStores = (stores: SelectableStore[], term: string, language: string) =>
  stores.filter(store => {
    const names = (['usual', 'plain', 'chooser'] as const).map(order => storeName(store, language, order));
    return [...names, store.store_name, store.address, storeAddress(store, language)].some(text =>
      searchable(text ?? '').includes(searchable(term)),
    );
  });
