import { maxBy } from 'es-toolkit';
import type { Reward } from '../core/records/loyalty';

/** A reward is there for whoever has its points: one that nobody has priced can't be had. */
export const isReached = ({ points }: Reward, active = 0): boolean => points !== undefined && Number(points) <= active;

/** How far the customer is on the way, from 0 to 100. It may read 100 and be just out of reach. */
export function rewardPercent(reward: Reward, active = 0): number | undefined {
  if (reward.points === undefined) return undefined;
  return isReached(reward, active) ? 100 : Math.round((active / Number(reward.points)) * 100);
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
