import type { PointsRecord } from '../../core/records/loyalty';
import { expiresSoon } from './history';

const now = Date.UTC(2026, 2, 3);
const record: PointsRecord = { timestamp: 1, points: 120, status: 'active', expiration: `${Date.UTC(2026, 4, 3)}` };

it.each<[string, Partial<PointsRecord>, boolean]>([
  ['within a year', { used_points: 20 }, true],
  ['in more than a year', { expiration: Date.UTC(2028, 2, 3) }, false],
  ['if all of them are used', { used_points: 120 }, false],
  ['if they are still pending', { status: 'pending' }, false],
])('tells whether points expire soon: %s', (_, changes, expected) => {
  expect(expiresSoon({ ...record, ...changes }, now)).toBe(expected);
});
