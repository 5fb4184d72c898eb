import { sortBy } from 'es-toolkit';
import type { ReservationTableSlot } from '../../core/records/reservation';
import type { Time } from '../../core/records/scalars';

type Calendar = ReservationTableSlot[];

const longestStay = 300 * 60_000;

/** The full minute at which something ends: some days end a millisecond before midnight. */
export const endOf = (end: Time | null | undefined) => Math.ceil(Number(end) / 60_000) * 60_000;

const reaches = (end: string, moment: number) => endOf(end) >= moment;

const isFree = ({ active, taken }: ReservationTableSlot) => !!active && !taken;

/** The free window into which another one runs on without a gap, past midnight for instance. */
export const continuation = (slot: ReservationTableSlot, calendar: Calendar) =>
  calendar.find(next => {
    const gap = Number(next.start) - Number(slot.end);
    return next.virtual && isFree(next) && next.slot_id !== slot.slot_id && (gap === 0 || gap === 1);
  });

/** The slot in which somebody can stay from start to end. */
const matchSlot = (calendar: Calendar, start: number, end: number) =>
  sortBy(calendar, [slot => Number(slot.start)]).find(slot => {
    if (!isFree(slot) || Number(slot.start) > start || Number(slot.end) <= start) return false;
    return reaches(slot.end, end) || (slot.virtual && reaches(continuation(slot, calendar)?.end ?? '0', end));
  });

/** What is reserved then: a whole slot, or the wanted part of a window. */
export function periodFor(calendar: Calendar, start: number, end: number): ReservationTableSlot | undefined {
  const slot = matchSlot(calendar, start, end);
  if (!slot?.virtual) return slot;
  return { ...slot, start: `${start}`, end: `${Math.min(end, start + longestStay)}` };
}
