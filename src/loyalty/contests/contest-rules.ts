import { sumBy } from 'es-toolkit';
import type { Contest, ContestDraw } from '../../core/records/contest';

/** `activeTo` is the first moment after the contest. */
export function phase({ activeFrom, activeTo }: Contest, now: number): 'upcoming' | 'running' | 'ended' {
  if (now < activeFrom) return 'upcoming';
  return now < activeTo ? 'running' : 'ended';
}

/** The one that counts, where several run at once. */
export const activeContest = (contests: readonly Contest[] | null, now: number): Contest | undefined =>
  contests?.find(contest => phase(contest, now) === 'running');

/** How many entries the customer has in a contest; null until they are known. */
export const drawsSum = (draws: readonly ContestDraw[] | null): number | null =>
  draws && sumBy(draws, ({ status, draws: entries }) => (status === 'active' ? entries : 0));

/** What a drawn number has brought its holder. */
export function lotteryResult(number: number | string, { winners }: Contest): 'winner' | 'alternate' | undefined {
  const { type = '' } = winners?.find(({ lottery_number }) => lottery_number === `${number}`) ?? {};
  return (['winner', 'alternate'] as const).find(result => type.startsWith(result));
}

/** "69******78": enough for its owner to know it. What is masked already stays as it is. */
export const maskedMobile = (mobile: string | undefined) =>
  mobile && `${mobile.slice(0, 2)}******${mobile.slice(8, 10)}`;
