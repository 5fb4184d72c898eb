import { baseType } from '../../core/order-type';
import type { OrderType } from '../../core/records/delivery';
import type { StoreOnlineInfo } from '../../core/records/store';
import { isClosed } from '../stores/store-online-check';

/**
 * How long the store needs for an order that is wanted now: minutes in digits, words of its own, or nothing. Where it is
 * closed, the key for that.
 */
export function waitingTime(store: StoreOnlineInfo | null, method: OrderType | null) {
  if (!store || !method) return { text: '', inMinutes: false };
  const collected = method === 'takeaway';
  if (baseType(method) !== 'dinein' && isClosed(store, collected))
    return { text: 'store-schedule.closed', inMinutes: false };
  const text = `${(collected ? store.pickupDeliveryTime : store.deliveryTime) ?? ''}`;
  return { text, inMinutes: /^\d+$/.test(text) };
}
