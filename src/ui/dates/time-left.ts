import type { Timestamp } from '../../core/records/scalars';

/** Seconds, unless it has 13 digits. */
const toMilliseconds = (until: Timestamp) => Number(until) * (`${until}`.length === 13 ? 1 : 1000);

/** In its last second a code still counts, though nothing is left of its countdown. */
export const isOver = (until: Timestamp | null | undefined, now: number) => !until || toMilliseconds(until) <= now;

/** What is left, never less than nothing. */
export const secondsLeft = (until: Timestamp | null | undefined, now: number) =>
  until ? Math.max(0, Math.trunc((toMilliseconds(until) - now) / 1000)) : 0;

/** "01:30"; of more than an hour, only the minutes beside the full hours. */
export const countdown = (seconds: number) =>
  [Math.floor(seconds / 60) % 60, seconds % 60].map(part => `${part}`.padStart(2, '0')).join(':');
