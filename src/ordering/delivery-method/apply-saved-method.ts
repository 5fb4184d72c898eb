import type { SavedDeliveryMethod } from '../../core/data/local-storage';
import type { Store } from '../../core/records/store';
import type { AppState } from '../../core/store/root';

type DeliveryMethodState = AppState['deliveryMethodAddress'];
type CheckedAddress = Pick<DeliveryMethodState, 'selectedAddress' | 'validStores' | 'validDeliveryAreas'>;

/** State without an order type and its details. */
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
} satisfies Partial<DeliveryMethodState>;

/**
 * Applies a saved choice to a store. Returns the values for the state (`method`) and, if the saved choice has to
 * change, its new value (`newSavedChoice`).
 */
export function applySavedMethod(
  savedChoice: SavedDeliveryMethod,
  store: Store,
  { selectedAddress, validStores, validDeliveryAreas }: CheckedAddress,
): { method: Partial<DeliveryMethodState>; newSavedChoice?: SavedDeliveryMethod } {
  const { orderPickup, dineIn } = savedChoice;
  // Keeps the preorder slot even if this store doesn't offer the order type. Dine-in orders can't have a slot.
  const selectedPreorderDate = (!dineIn && store.preorderActive && savedChoice.selectedPreorderDate) || null;
  const onlyPreorder = { ...emptyMethod, selectedPreorderDate };
  if (orderPickup == null || dineIn == null) return { method: onlyPreorder };

  if (dineIn) {
    if (!store.dinein) return { method: onlyPreorder, newSavedChoice: { dineIn: null, orderPickup: null } };
    const { selectedDineInTable = null, dineInOrderStartTimestamp = null } = savedChoice;
    // A table without `store_id` was saved by an older version. It counts as a table of this store.
    if ((selectedDineInTable?.store_id ?? store.store_id) !== store.store_id) return { method: onlyPreorder };
    return {
      method: { ...onlyPreorder, selectedDineInTable, dineInOrderStartTimestamp, orderPickup: false, dineIn },
      newSavedChoice: savedChoice.selectedPreorderDate ? { ...savedChoice, selectedPreorderDate } : undefined,
    };
  }

  // If this store doesn't offer the order type, the choice stays saved for other stores.
  if (orderPickup ? store.disableOrderPickup : store.disableOrderDelivery) return { method: onlyPreorder };
  const method = { ...onlyPreorder, orderPickup, dineIn };

  if (orderPickup) {
    const { carTakeAwayPlateNumber = null, carTakeAwayComments = null } = store.carTakeawayActive ? savedChoice : {};
    return { method: { ...method, carTakeAwayPlateNumber, carTakeAwayComments } };
  }
  // The server has to check the saved address, unless it is the address in use, whose stores are known.
  if (!selectedAddress || !validStores || selectedAddress.address_id !== savedChoice.selectedAddress?.address_id)
    return { method: { ...method, checkSelectedAddress: savedChoice.selectedAddress ?? null } };
  if (!validStores.some(({ store_id }) => store_id === store.store_id)) return { method: onlyPreorder };
  return { method: { ...method, selectedAddress, validStores, validDeliveryAreas } };
}
