import { addHours, addMinutes, endOfDay, isSameDay, max, min, set, startOfHour, startOfMinute } from 'date-fns';
import type { TimeRange } from './reservation-request';
import { roundedEnd } from './slots';

/** Shortest and longest duration of a visit, in minutes. */
const [shortestVisit, longestVisit] = [15, 300];

export interface Bounds {
  min: Date;
  max: Date;
}

/**
 * Returns the first full hour that guests can choose today: the current hour during its first 15 minutes, then the next
 * one. In the last 15 minutes, the next hour would be too soon, so returns the hour after it.
 */
const earliestStart = (now: Date) => addHours(startOfHour(now), [0, 1, 1, 2][Math.floor(now.getMinutes() / 15)]);

/** Returns the earliest and latest arrival on a day or within a slot. If `min` is after `max`, no time is left. */
export const startBounds = (day: Date, now: Date, slot?: TimeRange): Bounds => ({
  min: max([day, earliestStart(now), ...(slot ? [startOfMinute(slot.start)] : [])]),
  max: min([endOfDay(day), ...(slot ? [addMinutes(roundedEnd(slot.end), -shortestVisit)] : [])]),
});

/** Returns the earliest and latest departure. */
export const endBounds = (start: Date, slot?: TimeRange): Bounds => ({
  min: addMinutes(start, shortestVisit),
  max: min([addMinutes(start, longestVisit), ...(slot ? [roundedEnd(slot.end)] : [])]),
});

/**
 * Returns the time that the time wheel shows first: the previous choice, or else the next full hour. If that time is
 * outside `bounds`, returns the earliest possible one.
 */
export function proposedStart(day: Date, now: Date, bounds: Bounds, chosen?: Date): Date {
  const time = chosen ?? set(day, { hours: addMinutes(now, 60).getHours() });
  return time < bounds.min || time > bounds.max ? bounds.min : time;
}

export const proposedEnd = (start: Date, bounds: Bounds, chosen?: Date): Date =>
  min([chosen ?? addMinutes(start, 120), bounds.max]);

/** Returns whether the times to choose from are on two days. The time wheel then has to show the date, too. */
export const spansDays = ({ min, max }: Bounds) => !isSameDay(min, max);
