import type { Reward } from '../../core/records/loyalty';
import { isReached, progressColour, rewardProgress } from './reward-progress';

const reward = (points?: number, rules: Reward = {}): Reward => ({ active: true, points, ...rules });

it.each<[string, active: number, Reward[], percents: (number | undefined)[], highest: number | undefined]>([
  ['the nearest', 90, [reward(1000), reward(200)], [9, 45], 200],
  ['the first of two that are reached', 250, [reward(1000), reward(100), reward(50)], [25, 100, 100], 100],
  ['none that has no price', 50, [reward(), reward(100)], [undefined, 50], 100],
  ['none that is off', 50, [reward(10, { active: false }), reward(100)], [100, 50], 100],
  ['none where there is none', 50, [reward()], [undefined], undefined],
])('the highest reward is %s', (_, active, rewards, percents, highest) => {
  const progress = rewardProgress(rewards, active);
  expect(progress.rewards.map(one => one.user_points_percent)).toEqual(percents);
  expect(progress.highest?.points).toBe(highest);
});

it.each<[active: number, points: unknown, reached: boolean, colour: string]>([
  [100, 100, true, 'success'],
  [399, 400, false, 'warning'],
  [50, 100, false, 'warning'],
  [49, 100, false, 'dark'],
  [100, undefined, false, 'dark'],
  [100, null, false, 'dark'],
  [100, '', false, 'dark'],
  [100, '100', true, 'success'],
])('%s points on the way to %s: reached %s, %s', (active, points, reached, colour) => {
  const one = reward(points as number);
  expect(isReached(one, active)).toBe(reached);
  expect(progressColour(one, active)).toBe(colour);
});
