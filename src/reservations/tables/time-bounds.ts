import { addMinutes, endOfDay, isSameDay, max, min, set, startOfHour, startOfMinute } from 'date-fns';
import type { Stay } from './reservation-request';
import { endOf } from './slots';

/** Minutes. */
const [shortestStay, longestStay] = [15, 300];

export interface Bounds {
  min: Date;
  max: Date;
}

/** A kitchen needs to know a while before. */
const earliestStart = (now: Date) =>
  startOfHour(addMinutes(now, shortestStay * Math.floor(now.getMinutes() / 15) + 45));

/** When the guests may come on a day, within a slot if there is one. None when `max` lies before `min`. */
export const startBounds = (day: Date, now: Date, slot?: Stay): Bounds => ({
  min: max([day, earliestStart(now), ...(slot ? [startOfMinute(slot.start)] : [])]),
  max: min([endOfDay(day), ...(slot ? [addMinutes(endOf(slot.end), -shortestStay)] : [])]),
});

/** Until when they may stay. */
export const endBounds = (start: Date, slot?: Stay): Bounds => ({
  min: addMinutes(start, shortestStay),
  max: min([addMinutes(start, longestStay), ...(slot ? [endOf(slot.end)] : [])]),
});

/** What a wheel begins with: the next full hour on that day. */
export function proposedStart(day: Date, now: Date, bounds: Bounds, chosen?: Date): Date {
  const time = chosen ?? set(day, { hours: addMinutes(now, 60).getHours() });
  return time < bounds.min || time > bounds.max ? bounds.min : time;
}

export const proposedEnd = (start: Date, bounds: Bounds, chosen?: Date): Date =>
  min([chosen ?? addMinutes(start, 120), bounds.max]);

/** A wheel for an end past midnight needs its day, too. */
export const spansDays = ({ min, max }: Bounds) => !isSameDay(min, max);
