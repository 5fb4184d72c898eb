import { range } from 'es-toolkit';
import type { ArtistTableDay, HourSlot } from '../../core/records/reservation';

const minutesPerDay = 24 * 60;

/** Formats minutes since midnight, such as "07:05"; starts again at "00:00" after 24 hours. */
const toClockTime = (minute: number) =>
  [Math.floor(minute / 60) % 24, minute % 60].map(part => `${part}`.padStart(2, '0')).join(':');

/**
 * Returns the hours of a day from the first to the last free one. `enabled` is true for the free hours. The hours are
 * in the store's time zone, and correct on days when the clocks change.
 */
export function bookingHours(
  { hours, slotted_hours }: ArtistTableDay,
  stepMinutes: number,
  timeZone: string,
): HourSlot[] {
  if (slotted_hours) return slotted_hours;
  // Formats a time as "2026-03-03 10:00:00". Of two such texts, the later time is the greater text.
  const storeClock = (seconds: number) => new Date(seconds * 1000).toLocaleString('sv', { timeZone });
  const periods = (hours ?? []).map(({ from, to }) => [storeClock(from), storeClock(to)]);
  const date = periods[0]?.[0].slice(0, 10);
  const slots = range(0, minutesPerDay + 1, stepMinutes || 15)
    .map(toClockTime)
    .map(hour => {
      const start = `${date} ${hour}:00`;
      return { hour, enabled: periods.some(([from, to]) => from <= start && start <= to) };
    });
  const isFree = (slot: HourSlot) => slot.enabled;
  return slots.slice(slots.findIndex(isFree), slots.findLastIndex(isFree) + 1);
}
