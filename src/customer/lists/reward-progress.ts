import { maxBy } from 'es-toolkit';
import type { Reward } from '../../core/records/loyalty';

/** Returns the points that a reward costs. `NaN` if it has no price; the reward can then never be reached. */
const priceOf = ({ points }: Reward): number => parseFloat(`${points}`);

export const isReached = (reward: Reward, active = 0): boolean => priceOf(reward) <= active;

/**
 * Returns the progress towards a reward in percent; `undefined` if the reward has no price. The number is rounded, so
 * 100 doesn't mean that the reward is reached.
 */
export function rewardPercent(reward: Reward, active = 0): number | undefined {
  const price = priceOf(reward);
  if (Number.isNaN(price)) return undefined;
  return price <= active ? 100 : Math.round((active / price) * 100);
}

/** Returns all rewards with the customer's progress. `highest` is the active reward with the most progress. */
export function rewardProgress(rewards: Reward[], active = 0) {
  const all = rewards.map(reward => ({ ...reward, user_points_percent: rewardPercent(reward, active) }));
  const open = all.filter(reward => reward.active && reward.user_points_percent !== undefined);
  return { rewards: all, highest: maxBy(open, reward => reward.user_points_percent ?? 0) ?? null };
}

export function progressColour(reward: Reward, active: number) {
  if (isReached(reward, active)) return 'success';
  return (rewardPercent(reward, active) ?? 0) < 50 ? 'dark' : 'warning';
}
