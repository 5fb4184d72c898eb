import type { SavedDeliveryMethod } from '../../core/data/local-storage';
import type { Store } from '../../core/records/store';
import type { AppState } from '../../core/store/root';

type Method = AppState['deliveryMethodAddress'];
type CheckedAddress = Pick<Method, 'selectedAddress' | 'validStores' | 'validDeliveryAreas'>;

/** No method, and nothing that would belong to one. */
export const emptyMethod = {
  selectedAddress: null,
  checkSelectedAddress: null,
  validStores: null,
  validDeliveryAreas: null,
  selectedDineInTable: null,
  dineInOrderStartTimestamp: null,
  carTakeAwayPlateNumber: null,
  carTakeAwayComments: null,
  orderPickup: null,
  dineIn: null,
} satisfies Partial<Method>;

/** What becomes of a saved choice at a store: what goes into the state, and the saved copy where it changes. */
export function restoredMethod(
  saved: SavedDeliveryMethod,
  store: Store,
  { selectedAddress, validStores, validDeliveryAreas }: CheckedAddress,
): { method: Partial<Method>; saved?: SavedDeliveryMethod } {
  const { orderPickup, dineIn } = saved;
  // The hour belongs to the order, not to the method: it may hold for the method that the store has in its place.
  // Tables have none.
  const selectedPreorderDate = (!dineIn && store.preorderActive && saved.selectedPreorderDate) || null;
  const onlyPreorder = { ...emptyMethod, selectedPreorderDate };
  if (orderPickup == null || dineIn == null) return { method: onlyPreorder };

  if (dineIn) {
    if (!store.dinein) return { method: onlyPreorder, saved: { dineIn: null, orderPickup: null } };
    const { selectedDineInTable = null, dineInOrderStartTimestamp = null } = saved;
    // Former versions did not note where a table stands.
    if ((selectedDineInTable?.store_id ?? store.store_id) !== store.store_id) return { method: onlyPreorder };
    return {
      method: { ...onlyPreorder, selectedDineInTable, dineInOrderStartTimestamp, orderPickup: false, dineIn },
      saved: saved.selectedPreorderDate ? { ...saved, selectedPreorderDate } : undefined,
    };
  }

  // A choice that this store does not offer stays saved for the one that does.
  if (orderPickup ? store.disableOrderPickup : store.disableOrderDelivery) return { method: onlyPreorder };
  const method = { ...onlyPreorder, orderPickup, dineIn };

  if (orderPickup) {
    const { carTakeAwayPlateNumber = null, carTakeAwayComments = null } = store.carTakeawayActive ? saved : {};
    return { method: { ...method, carTakeAwayPlateNumber, carTakeAwayComments } };
  }
  // Which stores serve the address in use is known; a saved one waits for the server to say so.
  if (!selectedAddress || !validStores || selectedAddress.address_id !== saved.selectedAddress?.address_id)
    return { method: { ...method, checkSelectedAddress: saved.selectedAddress ?? null } };
  if (!validStores.some(({ store_id }) => store_id === store.store_id)) return { method: onlyPreorder };
  return { method: { ...method, selectedAddress, validStores, validDeliveryAreas } };
}
