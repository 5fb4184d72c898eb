import { maxBy } from 'es-toolkit';
import type { Reward } from '../../core/records/loyalty';

/** Returns the points that a reward costs. `NaN` if it has no price; the reward can then never be reached. */
const priceOf = ({ points }: Reward): number => parseFloat(`${points}`);

export const isReached = (reward: Reward, activePoints = 0): boolean => priceOf(reward) <= activePoints;

/** Returns the progress towards a reward in percent, 100 only if it is reached; `undefined` if it has no price. */
export function rewardPercent(reward: Reward, activePoints = 0): number | undefined {
  const price = priceOf(reward);
  if (Number.isNaN(price)) return undefined;
  return price <= activePoints ? 100 : Math.min(99, Math.round((activePoints / price) * 100));
}

/** Returns all rewards with the customer's progress. `highest` is the active reward with the most progress. */
export function rewardProgress(rewards: Reward[], activePoints = 0) {
  const withProgress = rewards.map(reward => ({ ...reward, user_points_percent: rewardPercent(reward, activePoints) }));
  const reachable = withProgress.filter(reward => reward.active && reward.user_points_percent !== undefined);
  return { rewards: withProgress, highest: maxBy(reachable, reward => reward.user_points_percent ?? 0) ?? null };
}

export function progressColour(reward: Reward, activePoints: number) {
  if (isReached(reward, activePoints)) return 'success';
  return (rewardPercent(reward, activePoints) ?? 0) < 50 ? 'dark' : 'warning';
}
