import type { LoyaltyCardLevel, PointsRecord } from '../core/records/loyalty';
import { nextLevel, pointsForLevels } from './card-levels';

const level = (id: string, points: number): LoyaltyCardLevel => ({ id, points });
const levels = [level('gold', 300), level('silver', 100), level('lilac', 100), level('white', 0)];

it.each([
  [undefined, 'silver'],
  [level('silver', 100), 'gold'],
  [level('gold', 300), undefined],
])('returns the next level of the member card after %o: %s', (current, next) => {
  expect(nextLevel(levels, current)?.id).toBe(next);
});

it('counts the points of the last 12 months towards a card level, even if they are spent or expired', () => {
  const now = Date.parse('2026-03-31T12:00');
  const records: PointsRecord[] = [
    { timestamp: Date.parse('2025-02-28'), points: 50, status: 'active' },
    { timestamp: `${Date.parse('2025-04-30')}`, points: 50, used_points: 20, status: 'active' },
    { timestamp: now, points: 5, status: 'active', expiration: now - 1 },
    { timestamp: now, points: 400, status: 'pending' },
    { timestamp: now, points: 400, status: 'canceled' },
  ];
  expect(pointsForLevels(records, 12, now)).toBe(55);
});
