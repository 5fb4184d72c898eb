import { maxBy } from 'es-toolkit';
import type { Reward } from '../core/records/loyalty';

/** The rewards with how far the customer is on the way to each, and the one that is nearest. */
export function rewardProgress(rewards: Reward[], active = 0) {
  const all = rewards.map(reward => ({ ...reward, user_points_percent: percent(reward.points, active) }));
  return { rewards: all, highest: maxBy(all, reward => reward.user_points_percent) ?? null };
}

const percent = (points = 0, active: number) => (points <= active ? 100 : Math.round((active / points) * 100));

/** A reward may read 100 percent and still be just out of reach. */
export function progressColour({ points = 0, user_points_percent = 0 }: Reward, active: number) {
  if (points <= active) return 'success';
  return user_points_percent < 50 ? 'dark' : 'warning';
}
