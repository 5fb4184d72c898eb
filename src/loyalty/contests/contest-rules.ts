import { sumBy } from 'es-toolkit';
import type { Contest, ContestDraw } from '../../core/records/contest';

/** Returns the phase of a contest. `activeTo` is exclusive. */
export function phaseOf({ activeFrom, activeTo }: Contest, now: number): 'upcoming' | 'running' | 'ended' {
  if (now < activeFrom) return 'upcoming';
  return now < activeTo ? 'running' : 'ended';
}

/** Returns the running contest; the first one if there are several. */
export const activeContest = (contests: readonly Contest[] | null, now: number): Contest | undefined =>
  contests?.find(contest => phaseOf(contest, now) === 'running');

/** Returns the number of the customer's active entries in a contest; null until they have loaded. */
export const countEntries = (draws: readonly ContestDraw[] | null): number | null =>
  draws && sumBy(draws, ({ status, draws: entries }) => (status === 'active' ? entries : 0));

/** Returns the result of a lottery number. An alternate replaces a winner who drops out; `undefined` means no prize. */
export function lotteryResult(number: number | string, { winners }: Contest): 'winner' | 'alternate' | undefined {
  const { type = '' } = winners?.find(({ lottery_number }) => lottery_number === `${number}`) ?? {};
  return (['winner', 'alternate'] as const).find(result => type.startsWith(result));
}

/** Returns a phone number like "69******78", which only its owner recognises. Masked numbers stay the same. */
export const maskedMobile = (mobile: string | undefined) =>
  mobile && `${mobile.slice(0, 2)}******${mobile.slice(8, 10)}`;
