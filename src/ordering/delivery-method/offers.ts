import type { DeliveryMode } from '../../core/records/delivery';
import type { GroupApp } from '../../core/records/group';
import type { Store } from '../../core/records/store';

/** Order types that at least one store offers. */
export interface Offers {
  delivery: boolean;
  /** True if no store delivers, but the group still shows a delivery button that explains this. */
  deliveryInfo: boolean;
  takeaway: boolean;
  carTakeaway: boolean;
  dineIn: boolean;
}

/** Returns the order types on offer. With `withAreas`, stores without delivery areas don't count as delivering. */
export function offersOf(stores: Store[] | null, group?: GroupApp | null, { withAreas = false } = {}): Offers {
  const someStore = (condition: (store: Store) => unknown) => !!stores?.some(condition);
  const hasArea = ({ deliveryAreas, boundaryCoordinates1 }: Store) => deliveryAreas?.length || boundaryCoordinates1;
  const delivery = someStore(store => !store.disableOrderDelivery && (!withAreas || hasArea(store)));
  return {
    delivery,
    deliveryInfo: !!stores && !delivery && !!group?.design_settings?.infoShowDeliveryButton,
    takeaway: someStore(store => !store.disableOrderPickup),
    carTakeaway: someStore(store => !store.disableOrderPickup && store.carTakeawayActive),
    dineIn: someStore(store => store.dinein),
  };
}

/**
 * Returns the order type if there is nothing to choose: the only one on offer, or delivery if none is offered. Returns
 * null if the customer has to choose.
 */
export function onlyOrderType({ delivery, deliveryInfo, takeaway, carTakeaway, dineIn }: Offers): DeliveryMode | null {
  if (!takeaway && !dineIn) return 'delivery';
  if (delivery || deliveryInfo || carTakeaway || (takeaway && dineIn)) return null;
  return takeaway ? 'take-away' : 'dine-in';
}
