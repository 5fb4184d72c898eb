import { compact, minBy, uniq } from 'es-toolkit';
import type { OrderType } from '../../core/records/delivery';
import type { Schedule, Store } from '../../core/records/store';
import { timeZoneOf } from '../../core/time-zone';
import { isOpen, nextOpening } from '../../ui/dates/week-schedule';
import { offersOf } from '../delivery-method/offers';

/** Returns the schedule for an order type. Take-away and dine-in may have their own schedules. */
export function hoursFor(store: Store, orderType: OrderType): Schedule | undefined {
  if (orderType === 'takeaway' && store.pickupScheduleActive) return store.pickupSchedule;
  if (orderType.endsWith('dinein') && store.dineinScheduleActive) return store.dineinSchedule;
  return store.schedule;
}

/**
 * Returns the time at which a closed store opens for an order type. If `orderType` is null or the store doesn't offer
 * this type, any type counts. Returns undefined if the store is open now, or closed for a week.
 */
export function openingTime(store: Store, orderType: OrderType | null): Date | undefined {
  const { delivery, takeaway, dineIn } = offersOf([store]);
  const offeredTypes = compact([delivery && 'delivery', takeaway && 'takeaway', dineIn && 'dinein'] as const);
  const chosenTypes = offeredTypes.filter(type => type === orderType);
  const schedules = uniq((chosenTypes.length ? chosenTypes : offeredTypes).map(type => hoursFor(store, type)));
  const zone = timeZoneOf(store);
  if (schedules.some(schedule => isOpen(schedule, zone))) return undefined;
  return minBy(
    schedules.flatMap(schedule => nextOpening(schedule, zone) ?? []),
    Number,
  );
}
