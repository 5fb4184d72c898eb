import type { DeliveryMode } from '../../core/records/delivery';
import type { GroupApp } from '../../core/records/group';
import type { Store } from '../../core/records/store';

/** Order types that at least one store offers. */
export interface Offers {
  delivery: boolean;
  /** No store delivers, but the group explains why in a popup. */
  deliveryInfo: boolean;
  takeaway: boolean;
  carTakeaway: boolean;
  dineIn: boolean;
}

export function offersOf(stores: Store[] | null, group?: GroupApp | null, { withAreas = false } = {}): Offers {
  const anyStore = (condition: (store: Store) => unknown) => !!stores?.some(condition);
  const delivery = anyStore(store => !store.disableOrderDelivery && (!withAreas || store.deliveryAreas?.length));
  const takeaway = anyStore(store => !store.disableOrderPickup);
  return {
    delivery,
    deliveryInfo: !!stores && !delivery && !!group?.design_settings?.infoShowDeliveryButton,
    takeaway,
    carTakeaway: takeaway && anyStore(store => store.carTakeawayActive),
    dineIn: anyStore(store => store.dinein),
  };
}

/**
 * Returns the order type to start with if there is no choice: the only one, or delivery if nothing is offered.
 * Otherwise returns null.
 */
export function onlyMethod({ delivery, deliveryInfo, takeaway, carTakeaway, dineIn }: Offers): DeliveryMode | null {
  if (!takeaway && !dineIn) return 'delivery';
  if (delivery || deliveryInfo || carTakeaway || (takeaway && dineIn)) return null;
  return takeaway ? 'take-away' : 'dine-in';
}
