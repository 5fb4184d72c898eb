import type { StoreOnlineInfo } from '../../core/records/store';
import type { chosenMethod } from '../delivery-method/chosen-method';

/** How long the store needs for an order that is wanted now: minutes in digits, words of its own, or nothing. */
export function waitingTime(store: StoreOnlineInfo | null, method: ReturnType<typeof chosenMethod>) {
  const time = method === 'takeaway' ? store?.pickupDeliveryTime : store?.deliveryTime;
  const text = method ? `${time ?? ''}` : '';
  return { text, inMinutes: /^\d+$/.test(text) };
}
