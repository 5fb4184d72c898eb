import type { OrderType } from '../../core/records/delivery';
import type { StoreOnlineInfo } from '../../core/records/store';
import { isClosed } from '../stores/store-online-check';

/**
 * Returns the store's preparation time as text: minutes in digits, a text written by the store, or an empty text. If
 * the store is closed, returns the translation key for "closed".
 */
export function preparationTime(store: StoreOnlineInfo | null, orderType: OrderType | null) {
  const isStoreClosed = store && isClosed(store, orderType);
  const time = orderType === 'takeaway' ? store?.pickupDeliveryTime : store?.deliveryTime;
  const text = isStoreClosed ? 'store-schedule.closed' : orderType ? `${time ?? ''}` : '';
  return { text, inMinutes: /^\d+$/.test(text) };
}
