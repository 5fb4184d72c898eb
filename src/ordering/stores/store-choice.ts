import type { ValidStore } from '../../core/records/delivery';
import type { Store } from '../../core/records/store';
import { searchable } from '../../ui/texts/searchable';
import { storeAddress, storeName } from '../../ui/texts/store-name';

/** A store with flags that tell whether it can be chosen. */
export interface SelectableStore extends Store {
  hasTheOffer?: boolean;
  canSaveCard?: boolean;
}

/** Options for choosing a store. Without options, the popup shows all stores. */
export interface StoreChoiceOptions {
  takeawayMode?: 'take-away' | 'car-take-away';
  /** Offers only `validStores`. If these are missing, offers the stores that deliver to the chosen address. */
  onlyValidStores?: boolean;
  validStores?: ValidStore[];
  /**
   * Stores to show. Customers can only choose stores with `hasTheOffer`, or stores with `canSaveCard` if `forSaveCard`
   * is set.
   */
  storesForSelection?: SelectableStore[];
  forSaveCard?: boolean;
  forDineinSelection?: boolean;
  /** Applies the choice. If it resolves with false, the popup stays open. */
  accept?: (store_id: string) => Promise<boolean>;
}

export function storesFor(
  { takeawayMode, onlyValidStores, storesForSelection }: StoreChoiceOptions,
  allStores: Store[],
  validStores: ValidStore[] | null,
): SelectableStore[] {
  if (storesForSelection) return storesForSelection;
  if (onlyValidStores)
    return allStores.filter(({ store_id }) => validStores?.some(store => store.store_id === store_id));
  if (!takeawayMode) return allStores;
  return allStores.filter(
    store => !store.disableOrderPickup && (takeawayMode === 'take-away' || store.carTakeawayActive),
  );
}

export const findStores = (stores: SelectableStore[], term: string, language: string) =>
  stores.filter(store => {
    const names = (['usual', 'plain', 'chooser'] as const).map(style => storeName(store, language, style));
    return [...names, store.store_name, store.address, storeAddress(store, language)].some(text =>
      searchable(text ?? '').includes(searchable(term.trim())),
    );
  });
