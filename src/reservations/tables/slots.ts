import { format } from 'date-fns';
import { sortBy } from 'es-toolkit';
import type { ReservationTableSlot } from '../../core/records/reservation';
import type { Timestamp } from '../../core/records/scalars';
import { storeTime } from '../../core/time-zone';
import type { Stay } from './reservation-request';

type Calendar = ReservationTableSlot[];

const longestStay = 300 * 60_000;

/** The full minute at which something ends: some days end a millisecond before midnight. */
export const endOf = (end: Timestamp | null | undefined) => Math.ceil(Number(end) / 60_000) * 60_000;

const lastsUntil = (end: string, moment: number) => endOf(end) >= moment;

/** The guests come at the start of a whole slot; of a window something is left until its end. */
export const isOver = ({ virtual, start, end }: ReservationTableSlot, now: number) =>
  Number(virtual ? end : start) <= now;

const isFree = ({ active, taken }: ReservationTableSlot) => !!active && !taken;

/** The day on which something begins at the store, as "DD-MM-YYYY". */
export const dayOf = (time: Timestamp, zone: string) => format(storeTime(time, zone), 'dd-MM-yyyy');

/** What can be reserved on a day of the store, in the order of time. */
export const slotsOn = (day: string, calendar: Calendar, zone: string) =>
  sortBy(
    calendar.filter(({ start, end }) => start !== end && dayOf(start, zone) === day),
    [({ start }) => Number(start)],
  );

/** From midnight to midnight, however many hours that day has. */
export const isAllDay = ({ start, end }: ReservationTableSlot, zone: string) =>
  [Number(start), endOf(end)].every(time => format(storeTime(time, zone), 'HH:mm') === '00:00');

/** The free window into which another one runs on without a gap, past midnight for instance. */
export const continuation = (slot: ReservationTableSlot, calendar: Calendar) =>
  calendar.find(next => {
    const gap = Number(next.start) - Number(slot.end);
    return next.virtual && isFree(next) && next.slot_id !== slot.slot_id && (gap === 0 || gap === 1);
  });

/** The slot in which the guests can stay from start to end. */
const findSlot = (calendar: Calendar, start: number, end: number) =>
  sortBy(calendar, [slot => Number(slot.start)]).find(slot => {
    if (!isFree(slot) || Number(slot.start) > start || Number(slot.end) <= start) return false;
    return lastsUntil(slot.end, end) || (slot.virtual && lastsUntil(continuation(slot, calendar)?.end ?? '0', end));
  });

/** What is reserved then: a whole slot, or the wanted part of a window. A time that has passed can't be reserved. */
export function periodFor(calendar: Calendar, { start, end }: Stay, now: number): ReservationTableSlot | undefined {
  const slot = start >= now ? findSlot(calendar, start, end) : undefined;
  if (!slot?.virtual) return slot;
  return { ...slot, start: `${start}`, end: `${Math.min(end, start + longestStay)}` };
}
