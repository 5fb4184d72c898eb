import { clamp, sortBy } from 'es-toolkit';
import type { ReservationTable, ReservationTablesResponse } from '../../core/records/reservation';
import type { TimeRange } from './reservation-request';
import { findOpenDay, findReservablePeriod } from './slots';

/** Returns the smallest and greatest number of people for the store's tables; undefined if no table has `max_seats`. */
export function peopleBounds({ tables }: Pick<ReservationTablesResponse, 'tables'>) {
  const allTables = Object.values(tables).flat();
  const maxPeople = Math.max(0, ...allTables.map(({ max_seats }) => max_seats ?? 0));
  const minPeople = Math.min(99, ...allTables.map(({ seats }) => seats));
  return maxPeople >= minPeople ? { minPeople, maxPeople } : undefined;
}

type PeopleBounds = NonNullable<ReturnType<typeof peopleBounds>>;

/** Adds or removes one person. If no number is set yet, "increase" starts with the smallest one. */
export function stepPeople(
  peopleCount: number | null,
  direction: 'increase' | 'decrease',
  { minPeople, maxPeople }: PeopleBounds,
) {
  if (peopleCount === null) return direction === 'increase' ? minPeople : null;
  return clamp(peopleCount + (direction === 'increase' ? 1 : -1), minPeople, maxPeople);
}

export const fitsPeople = ({ seats, max_seats = 0 }: ReservationTable, peopleCount: number | null) =>
  peopleCount === null || (seats <= peopleCount && max_seats >= peopleCount);

/**
 * Returns the store's areas with their tables, sorted by `position`. Tables that are free during the visit have an
 * `availablePeriod`.
 */
export function areasWithAvailability(
  { categories, tables, reservationDays }: ReservationTablesResponse,
  { now, zone, timeRange }: { now: number; zone: string; timeRange?: TimeRange },
) {
  // The customer may have chosen the time at another restaurant, which is open on other days. Some calendars contain
  // free slots on closed days, too.
  const openDay = timeRange && findOpenDay(reservationDays, timeRange.start, zone);
  return sortBy(categories, [({ position }) => position ?? 0]).map(category => ({
    ...category,
    tables: (tables[category.category_id] ?? []).map((table): ReservationTable => ({
      ...table,
      availablePeriod: openDay && findReservablePeriod(table.calendar ?? [], timeRange, now),
    })),
  }));
}
