import type { Timestamp } from './records/scalars';

/** By how much this device's clock is ahead of the servers'; one that was set by hand may be hours off. */
let clockOffset = 0;

/** What a server has made this moment tells the time there. */
export const setServerTime = (time: Timestamp) => {
  clockOffset = Date.now() - Number(time);
};

/** The time by which servers write down when something was made; the device's until they have told theirs. */
export const serverTime = () => Date.now() - clockOffset;
