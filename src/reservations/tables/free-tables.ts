import { clamp, sortBy } from 'es-toolkit';
import type { ReservationTable, ReservationTablesResponse } from '../../core/records/reservation';
import type { Stay } from './reservation-request';
import { periodFor } from './slots';

/** Returns the smallest and greatest number of people for the store's tables; undefined if no table has `max_seats`. */
export function peopleBounds({ tables }: Pick<ReservationTablesResponse, 'tables'>) {
  const allTables = Object.values(tables).flat();
  const most = Math.max(0, ...allTables.map(({ max_seats }) => max_seats ?? 0));
  const least = Math.min(99, ...allTables.map(({ seats }) => seats));
  return most >= least ? { least, most } : undefined;
}

type PeopleBounds = NonNullable<ReturnType<typeof peopleBounds>>;

/** Adds or removes one person. If no number is set yet, "increase" starts with the smallest one. */
export function stepPeople(people: number | null, direction: 'increase' | 'decrease', { least, most }: PeopleBounds) {
  if (people === null) return direction === 'increase' ? least : null;
  return clamp(people + (direction === 'increase' ? 1 : -1), least, most);
}

export const fitsPeople = ({ seats, max_seats = 0 }: ReservationTable, people: number | null) =>
  people === null || (seats <= people && max_seats >= people);

/**
 * Returns the store's areas in their order, with their tables. `availablePeriod` is set for tables that are free during
 * `stay`.
 */
export const areasAt = ({ categories, tables }: ReservationTablesResponse, now: number, stay?: Stay) =>
  sortBy(categories, [({ position }) => position ?? 0]).map(category => ({
    ...category,
    tables: (tables[category.category_id] ?? []).map((table): ReservationTable => ({
      ...table,
      availablePeriod: stay && periodFor(table.calendar, stay, now),
    })),
  }));
