import type { AppState } from '../../core/store/root';

type Flags = Pick<AppState['deliveryMethodAddress'], 'orderPickup' | 'dineIn'>;

/** How the customer gets the order, once they have said so. */
export function chosenMethod({ orderPickup, dineIn }: Flags) {
  if (orderPickup === null || dineIn === null) return null;
  if (orderPickup) return 'takeaway';
  return dineIn ? 'dinein' : 'delivery';
}
