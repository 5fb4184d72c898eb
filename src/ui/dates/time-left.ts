import type { Timestamp } from '../../core/records/scalars';

/** Converts a time from the server to milliseconds. The server sends seconds, unless the number has 13 digits. */
const toMilliseconds = (until: Timestamp) => Number(until) * (`${until}`.length === 13 ? 1 : 1000);

/** Returns whether the time has passed. A countdown already shows 00:00 one second earlier. */
export const isExpired = (until: Timestamp | null | undefined, now: number) => !until || toMilliseconds(until) <= now;

/** Returns the remaining seconds, at least 0. */
export const secondsLeft = (until: Timestamp | null | undefined, now: number) =>
  until ? Math.max(0, Math.trunc((toMilliseconds(until) - now) / 1000)) : 0;

/** Formats seconds as "01:30", without full hours: 3700 seconds are "01:40". */
export const countdown = (seconds: number) =>
  [Math.floor(seconds / 60) % 60, seconds % 60].map(part => `${part}`.padStart(2, '0')).join(':');
