import { TZDate } from '@date-fns/tz';
import { addDays, addMinutes, format, startOfDay } from 'date-fns';
import type { PreorderDay, PreorderResponse } from '../src/core/records/delivery';
import { timeZoneOf } from '../src/core/time-zone';
import type { ApiCall } from './call';
import { findStore, openOrderTypes } from './store-online';

/** Minimum time from now to the first preorder slot, in minutes. */
const minLeadMinutes = 45;
/** Time of the only delivery of the day, by `store_id`. Customers of these stores choose only the day. */
const deliveryTimes: Partial<Record<string, string>> = { 'pondic-market': '18:00' };
const halfHourStarts = Array.from({ length: 48 }, (_, i) => i * 30);

/** Returns the days and times for which a store accepts preorders. */
export function preorderDays({ body, now }: ApiCall<{ store_id?: string }>): PreorderResponse {
  const noDays = { preorder_delivery_days: [], preorder_pickup_days: [] };
  const store = findStore(body.store_id);
  if (!store?.preorderActive) return { success: false, comment_id: 'general_error', ...noDays };

  const today = startOfDay(new TZDate(now, timeZoneOf(store)));
  const [firstDay, lastDay] = [Number(store.preorderDaysStart ?? 0), Number(store.preorderDaysAhead ?? 0)];
  const days = Array.from({ length: Math.max(lastDay - firstDay + 1, 0) }, (_, i) => addDays(today, firstDay + i));
  const deliveryTime = deliveryTimes[store.store_id];
  const daysFor = (orderType: 'delivery' | 'pickup'): PreorderDay[] =>
    days.map(midnight => {
      const time_slots = halfHourStarts
        .map(minutes => addMinutes(midnight, minutes))
        .filter(slot => +slot >= now + minLeadMinutes * 60_000 && openOrderTypes(store, +slot)[orderType])
        .map(slot => format(slot, 'HH:mm'))
        .filter(slot => !deliveryTime || slot === deliveryTime);
      return {
        day: format(midnight, 'dd-MM-yyyy'),
        time_slots,
        day_schedule: { active: time_slots.length > 0 },
        preorderAcceptDeliveryDefaultTime: deliveryTime,
      };
    });
  return {
    success: true,
    preorderAcceptDisableDeliveryTime: !!deliveryTime,
    preorder_delivery_days: store.disableOrderDelivery ? [] : daysFor('delivery'),
    preorder_pickup_days: store.disableOrderPickup ? [] : daysFor('pickup'),
  };
}
