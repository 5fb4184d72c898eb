import type { Reward } from '../../core/records/loyalty';
import { isReached, progressColour, rewardProgress } from './reward-progress';

const reward = (points?: number, rules: Reward = {}): Reward => ({ active: true, points, ...rules });

it.each<[string, active: number, Reward[], percents: (number | undefined)[], highest: number | undefined]>([
  ['no reward is reached yet', 90, [reward(1000), reward(200)], [9, 45], 200],
  ['the first of two reached rewards', 250, [reward(1000), reward(100), reward(50)], [25, 100, 100], 100],
  ['a reward without a price in points is ignored', 50, [reward(), reward(100)], [undefined, 50], 100],
  ['an inactive reward is ignored', 50, [reward(10, { active: false }), reward(100)], [100, 50], 100],
  ['none if no reward has a price', 50, [reward()], [undefined], undefined],
])('returns the active reward with the most progress: %s', (_, active, rewards, percents, highest) => {
  const progress = rewardProgress(rewards, active);
  expect(progress.rewards.map(item => item.user_points_percent)).toEqual(percents);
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
])(
  'for %s points and a reward that costs %s, `isReached` returns %s and `progressColour` "%s"',
  (active, points, reached, colour) => {
    const testedReward = reward(points as number);
    expect(isReached(testedReward, active)).toBe(reached);
    expect(progressColour(testedReward, active)).toBe(colour);
  },
);
