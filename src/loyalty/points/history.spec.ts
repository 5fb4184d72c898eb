import type { PointsRecord } from '../../core/records/loyalty';
import { expiresSoon } from './history';

const now = Date.UTC(2026, 2, 3);
const record: PointsRecord = { timestamp: 1, points: 120, status: 'active', expiration: `${Date.UTC(2026, 4, 3)}` };

it.each<[string, Partial<PointsRecord>, boolean]>([
  ['they expire within a year', { used_points: 20 }, true],
  ['they expire in more than a year', { expiration: Date.UTC(2028, 2, 3) }, false],
  ['all of them are used', { used_points: 120 }, false],
  ['they are still pending', { status: 'pending' }, false],
])('returns whether unused points expire soon: %s', (_, changes, expected) => {
  expect(expiresSoon({ ...record, ...changes }, now)).toBe(expected);
});
