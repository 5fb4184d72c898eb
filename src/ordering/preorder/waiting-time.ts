import type { OrderType } from '../../core/records/delivery';
import type { StoreOnlineInfo } from '../../core/records/store';
import { isClosed } from '../stores/store-online-check';

/** Only these have hours of their own: a table is closed with the whole store. */
const isPickup: Partial<Record<OrderType, boolean>> = { delivery: false, takeaway: true };

/**
 * How long the store needs for an order that is wanted now: minutes in digits, words of its own, or nothing. Where it is
 * closed, the key for that.
 */
export function waitingTime(store: StoreOnlineInfo | null, orderType: OrderType | null) {
  const closed = store && isClosed(store, (orderType && isPickup[orderType]) ?? null);
  const time = orderType === 'takeaway' ? store?.pickupDeliveryTime : store?.deliveryTime;
  const text = closed ? 'store-schedule.closed' : orderType ? `${time ?? ''}` : '';
  return { text, inMinutes: /^\d+$/.test(text) };
}
