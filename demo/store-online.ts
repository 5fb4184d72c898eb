import { TZDate } from '@date-fns/tz';
import type { OrderType } from '../src/core/records/delivery';
import type { Store, StoreOnlineInfo } from '../src/core/records/store';
import { timeZoneOf } from '../src/core/time-zone';
import { hoursFor } from '../src/ordering/stores/store-hours';
import { isOpen, weekRows } from '../src/ui/dates/week-schedule';
import type { ApiCall } from './call';
import { groups } from './data/groups';
import { type Translations, translate } from './data/words';

const closedText: Translations = [
  'Αυτή την ώρα είμαστε κλειστά.',
  'We are closed right now.',
  'Wir haben gerade geschlossen.',
];
const todayText: Translations = ['Σήμερα', 'Today', 'Heute'];
const allDayText: Translations = ['όλο το εικοσιτετράωρο', 'around the clock', 'rund um die Uhr'];
const closedTodayText: Translations = ['κλειστά', 'closed', 'geschlossen'];

export const findStore = (store_id?: string) =>
  Object.values(groups)
    .flatMap(({ stores }) => stores)
    .find(store => store.store_id === store_id);

/** Returns the order types and whether the store accepts each of them at the time `now`. */
export function openOrderTypes(store: Store, now: number) {
  const isOpenFor = (type: OrderType) => isOpen(hoursFor(store, type), timeZoneOf(store), now);
  return {
    delivery: !store.disableOrderDelivery && isOpenFor('delivery'),
    pickup: !store.disableOrderPickup && isOpenFor('takeaway'),
    dinein: !!store.dinein && isOpenFor('dinein'),
  };
}

/** Returns whether the store accepts orders now, and today's opening hours as a text for customers. */
export function storeOnlineInfo({ body, now }: ApiCall<{ store_id?: string; languageCode?: string }>): StoreOnlineInfo {
  const store = findStore(body.store_id);
  if (!store) return { success: false, comment_id: 'general_error' };
  const orderTypes = openOrderTypes(store, now);
  const isAnyOpen = Object.values(orderTypes).some(Boolean);
  const language = body.languageCode ?? 'el';
  const hours = `${translate(todayText, language)}: ${hoursToday(store, language, now)}`;
  return {
    success: true,
    ...(!isAnyOpen && { __reason: 'offSchedule' }),
    delivery_status: orderTypes.delivery,
    pickup_status: orderTypes.pickup,
    // The API sends a line break as a backslash and an "n".
    schedule_comments: isAnyOpen ? hours : `${translate(closedText, language)}\\n${hours}`,
    expires_at: now + 60_000,
    deliveryTime: '30',
    pickupDeliveryTime: '15',
  };
}

function hoursToday(store: Store, language: string, now: number) {
  const weekday = new TZDate(now, timeZoneOf(store)).getDay();
  // `getDay()` counts from Sunday, `weekRows` from Monday.
  const { kind, hours } = weekRows(store.schedule)[(weekday + 6) % 7];
  if (kind === 'hours') return hours.join(', ');
  return translate(kind === 'closed' ? closedTodayText : allDayText, language);
}
