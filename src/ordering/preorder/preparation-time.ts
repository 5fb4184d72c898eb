import type { OrderType } from '../../core/records/delivery';
import type { StoreOnlineInfo } from '../../core/records/store';
import { isClosed } from '../stores/store-online-check';

/**
 * `orderPickup` of each order type, for `isClosed()`. Dine-in is missing, because `StoreOnlineInfo` has no status for
 * it: dine-in is closed only if the whole store is.
 */
const isPickup: Partial<Record<OrderType, boolean>> = { delivery: false, takeaway: true };

/**
 * Returns the store's preparation time as text: minutes in digits, a text written by the store, or an empty text. If
 * the store is closed, returns the translation key for "closed".
 */
export function preparationTime(store: StoreOnlineInfo | null, orderType: OrderType | null) {
  const isStoreClosed = store && isClosed(store, (orderType && isPickup[orderType]) ?? null);
  const time = orderType === 'takeaway' ? store?.pickupDeliveryTime : store?.deliveryTime;
  const text = isStoreClosed ? 'store-schedule.closed' : orderType ? `${time ?? ''}` : '';
  return { text, inMinutes: /^\d+$/.test(text) };
}
