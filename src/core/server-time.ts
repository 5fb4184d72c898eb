import type { Timestamp } from './records/scalars';

/** Milliseconds by which this device's clock is ahead of the servers. A clock set by hand may be hours off. */
let clockOffset = 0;

/** Sets the servers' time from the timestamp of a new record. `createdAt` is the same moment by this device's clock. */
export const setServerTime = (time: Timestamp, createdAt = Date.now()) => {
  clockOffset = createdAt - Number(time);
};

/** Returns the servers' current time, or the device's time until `setServerTime` was called. */
export const serverTime = () => Date.now() - clockOffset;
