import { format } from 'date-fns';
import { sortBy } from 'es-toolkit';
import type { ReservationDay, ReservationTableSlot } from '../../core/records/reservation';
import type { Timestamp } from '../../core/records/scalars';
import { storeTime } from '../../core/time-zone';
import type { TimeRange } from './reservation-request';

type Calendar = ReservationTableSlot[];

const longestVisit = 300 * 60_000;
/** Guests can still reserve for 18:00 at 18:14, because the time wheel offers each hour for its first 15 minutes. */
const startTolerance = 15 * 60_000;

/** Rounds the end of a slot up to a full minute, since some slots end one millisecond before midnight. */
export const roundedEnd = (end: Timestamp | null | undefined) => Math.ceil(Number(end) / 60_000) * 60_000;

const lastsUntil = (end: string, moment: number) => roundedEnd(end) >= moment;

/**
 * Returns whether it is too late to reserve a slot. A `virtual` slot can be reserved until it ends, because customers
 * choose their hours in it. Other slots can be reserved until they start.
 */
export const hasPassed = ({ virtual, start, end }: ReservationTableSlot, now: number) =>
  Number(virtual ? end : start) <= now;

const isFree = ({ active, taken }: ReservationTableSlot) => !!active && !taken;

/** Returns the day at the store as "DD-MM-YYYY". */
export const storeDay = (time: Timestamp, zone: string) => format(storeTime(time, zone), 'dd-MM-yyyy');

/** Returns the day of a time, or `undefined` if the store takes no reservations on that day. */
export const findOpenDay = (days: ReservationDay[], time: Timestamp, zone: string) =>
  days.find(({ day, day_schedule }) => day === storeDay(time, zone) && day_schedule?.active !== false);

/**
 * Returns the slots that begin on a day at the store, sorted by time. Returns none for a day without reservations,
 * because the calendar may contain slots on closed days, too.
 */
export const slotsOn = ({ day, day_schedule }: ReservationDay, calendar: Calendar, zone: string) =>
  day_schedule?.active === false
    ? []
    : sortBy(
        calendar.filter(({ start, end }) => start !== end && storeDay(start, zone) === day),
        [({ start }) => Number(start)],
      );

/** Returns whether a slot lasts from midnight to midnight, also on days when the clocks change. */
export const isAllDay = ({ start, end }: ReservationTableSlot, zone: string) =>
  [Number(start), roundedEnd(end)].every(time => format(storeTime(time, zone), 'HH:mm') === '00:00');

/** Returns the next slot if a visit can continue in it, for example after midnight: it must be `virtual` and free. */
export const continuation = (slot: ReservationTableSlot, calendar: Calendar) =>
  calendar.find(next => {
    const gap = Number(next.start) - Number(slot.end);
    return next.virtual && isFree(next) && next.slot_id !== slot.slot_id && (gap === 0 || gap === 1);
  });

/**
 * Returns the first free slot that covers the time from `start` to `end`, if necessary together with its
 * `continuation`.
 */
const findSlot = (calendar: Calendar, start: number, end: number) =>
  sortBy(calendar, [slot => Number(slot.start)]).find(slot => {
    if (!isFree(slot) || Number(slot.start) > start || Number(slot.end) <= start) return false;
    return lastsUntil(slot.end, end) || (slot.virtual && lastsUntil(continuation(slot, calendar)?.end ?? '0', end));
  });

/**
 * Returns the period to reserve for a visit: a whole slot, or the needed part of a `virtual` one. `undefined` if the
 * table is taken or the time has passed.
 */
export function findReservablePeriod(
  calendar: Calendar,
  { start, end }: TimeRange,
  now: number,
): ReservationTableSlot | undefined {
  const slot = start > now - startTolerance ? findSlot(calendar, start, end) : undefined;
  if (!slot?.virtual) return slot;
  return { ...slot, start: `${start}`, end: `${Math.min(end, start + longestVisit)}` };
}
