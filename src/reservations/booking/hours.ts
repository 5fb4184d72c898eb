import { range } from 'es-toolkit';
import type { ArtistTableDay, HourSlot } from '../../core/records/reservation';

const day = 24 * 60;

/** "07:05"; what comes after midnight is early again. */
const clockAt = (minute: number) =>
  [Math.floor(minute / 60) % 24, minute % 60].map(part => `${part}`.padStart(2, '0')).join(':');

/**
 * The hours at which a service may begin on a day, and those in between at which it may not. They are the clock's at the
 * store, wherever the customer is and whether or not the clocks change that day.
 */
export function hoursOf({ hours, slotted_hours }: ArtistTableDay, minutes: number, timeZone: string): HourSlot[] {
  if (slotted_hours) return slotted_hours;
  // "2026-03-03 10:00:00": such texts compare in the order of time.
  const storeClock = (seconds: number) => new Date(seconds * 1000).toLocaleString('sv', { timeZone });
  const periods = hours.map(({ from, to }) => [storeClock(from), storeClock(to)]);
  const date = periods[0]?.[0].slice(0, 10);
  const slots = range(0, day + 1, minutes || 15)
    .map(clockAt)
    .map(hour => {
      const start = `${date} ${hour}:00`;
      return { hour, enabled: periods.some(([from, to]) => from <= start && start <= to) };
    });
  const isFree = (slot: HourSlot) => slot.enabled;
  return slots.slice(slots.findIndex(isFree), slots.findLastIndex(isFree) + 1);
}
