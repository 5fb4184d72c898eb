import { maxBy } from 'es-toolkit';
import type { Reward } from '../../core/records/loyalty';

/** NaN for a reward without a price, which therefore can't be had. */
const priceOf = ({ points }: Reward): number => parseFloat(`${points}`);

export const isReached = (reward: Reward, active = 0): boolean => priceOf(reward) <= active;

/** How far the customer is on the way, from 0 to 100. It may read 100 and be just out of reach. */
export function rewardPercent(reward: Reward, active = 0): number | undefined {
  const price = priceOf(reward);
  if (Number.isNaN(price)) return undefined;
  return price <= active ? 100 : Math.round((active / price) * 100);
}

/** The rewards with how far the customer is on the way to each, and the one on offer that is nearest. */
export function rewardProgress(rewards: Reward[], active = 0) {
  const all = rewards.map(reward => ({ ...reward, user_points_percent: rewardPercent(reward, active) }));
  const open = all.filter(reward => reward.active && reward.user_points_percent !== undefined);
  return { rewards: all, highest: maxBy(open, reward => reward.user_points_percent ?? 0) ?? null };
}

export function progressColour(reward: Reward, active: number) {
  if (isReached(reward, active)) return 'success';
  return (rewardPercent(reward, active) ?? 0) < 50 ? 'dark' : 'warning';
}
