import type { OrderType } from '../../core/records/delivery';
import type { StoreOnlineInfo } from '../../core/records/store';

/** How long the store needs for an order that is wanted now: minutes in digits, words of its own, or nothing. */
export function waitingTime(store: StoreOnlineInfo | null, method: OrderType | null) {
  const time = method === 'takeaway' ? store?.pickupDeliveryTime : store?.deliveryTime;
  const text = method ? `${time ?? ''}` : '';
  return { text, inMinutes: /^\d+$/.test(text) };
}
