import type { DineInTable, OrderType } from './records/delivery';
import type { Store } from './records/store';

type Flag = boolean | null | undefined;

/** Returns null until the customer has chosen an order type. "altdinein" means a table with prices of its own. */
export function orderTypeOf(
  orderPickup: Flag,
  dineIn: Flag,
  store?: Pick<Store, 'dinein' | 'alt_dinein_active'> | null,
  table?: Pick<DineInTable, 'alt_dinein'> | null,
): OrderType | null {
  if (orderPickup == null || dineIn == null || (orderPickup && dineIn)) return null;
  if (!dineIn) return orderPickup ? 'takeaway' : 'delivery';
  return store?.dinein && store.alt_dinein_active && table?.alt_dinein ? 'altdinein' : 'dinein';
}

/** Returns "dinein" for "altdinein", since the two differ only in prices. */
export const mergeAltDineIn = (type: OrderType | null) => (type === 'altdinein' ? 'dinein' : type);
