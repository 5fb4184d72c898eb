import type { OrderType } from '../../core/records/delivery';
import type { StoreOnlineInfo } from '../../core/records/store';
import { isClosed } from '../stores/store-online-check';

/** `orderPickup` by order type. Tables are missing: they close only with the whole store. */
const isPickup: Partial<Record<OrderType, boolean>> = { delivery: false, takeaway: true };

/**
 * Returns how long the store needs for an order: minutes in digits, a text of the store, or an empty text. If it is
 * closed, returns the translation key for "closed".
 */
export function preparationTime(store: StoreOnlineInfo | null, orderType: OrderType | null) {
  const closed = store && isClosed(store, (orderType && isPickup[orderType]) ?? null);
  const time = orderType === 'takeaway' ? store?.pickupDeliveryTime : store?.deliveryTime;
  const text = closed ? 'store-schedule.closed' : orderType ? `${time ?? ''}` : '';
  return { text, inMinutes: /^\d+$/.test(text) };
}
