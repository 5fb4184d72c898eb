import type { OrderType } from '../../core/records/delivery';
import type { DaySchedule, Store } from '../../core/records/store';
import { openingTime } from './store-hours';

/** Returns a week with the same hours each day, or a week without opening hours. */
const daily = (...hours: [start: number, stop: number] | []): DaySchedule[] => {
  const time_periods = hours.length ? [{ start: hours[0] * 3600, stop: hours[1] * 3600 }] : [];
  return Array.from({ length: 7 }, () => ({ active: !!hours.length, time_periods }));
};

/** Delivers from 18:00, and takes take-away orders from 9:00. */
const grill: Store = {
  store_id: 'grill',
  timezone: 'UTC',
  schedule: daily(18, 23),
  pickupScheduleActive: true,
  pickupSchedule: daily(9, 23),
};

it.each<[string, string, OrderType | null, Partial<Store>, string | undefined]>([
  ['open for take-away', '12:00', null, {}, undefined],
  ['closed for the chosen delivery', '12:00', 'delivery', {}, '18:00'],
  ['open for another order type than the chosen one, which it does not offer', '12:00', 'dinein', {}, undefined],
  ['closed for the only order type that it offers', '12:00', null, { disableOrderPickup: true }, '18:00'],
  ['closed for all order types', '08:00', null, {}, '09:00'],
  ['closed for take-away without hours of its own', '12:00', 'takeaway', { pickupScheduleActive: false }, '18:00'],
  ['closed for delivery now and for take-away all week', '12:00', null, { pickupSchedule: daily() }, '18:00'],
])('returns the opening time of a store that is %s', (_, now, orderType, fields, opening) => {
  vi.useFakeTimers({ now: new Date(`2026-01-05T${now}Z`) });
  expect(
    openingTime({ ...grill, ...fields }, orderType)
      ?.toISOString()
      .slice(11, 16),
  ).toBe(opening);
});
