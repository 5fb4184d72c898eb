import type { DaySchedule } from '../../core/records/store';
import { hasCouponHours } from './coupon-schedule';

it.each<[string, Partial<DaySchedule>, boolean]>([
  ['all day', { active: true, all_day: true }, false],
  ['without specific hours', { active: true, all_day: false, time_periods: [] }, false],
  ['for an hour', { active: true, all_day: false, time_periods: [{ start: 3600, stop: 7200 }] }, true],
  ['never', { active: false }, true],
])('returns whether a store accepts coupons only at certain times: %s', (_, day, expected) => {
  expect(hasCouponHours({ store_id: 'harbour', couponsSchedule: Array<DaySchedule>(7).fill(day as DaySchedule) })).toBe(
    expected,
  );
});
