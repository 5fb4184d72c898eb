import type { PointsRecord } from '../../core/records/loyalty';
import { expiresSoon } from './history';

const now = Date.UTC(2026, 2, 3);
const record: PointsRecord = { timestamp: 1, points: 120, status: 'active', expiration: `${Date.UTC(2026, 4, 3)}` };

it.each<[string, Partial<PointsRecord>, boolean]>([
  ['within a year', { used_points: 20 }, true],
  ['later than that', { expiration: Date.UTC(2028, 2, 3) }, false],
  ['although nothing is left of them', { used_points: 120 }, false],
  ['before they are there', { status: 'pending' }, false],
])('points end %s', (_, facts, expected) => {
  expect(expiresSoon({ ...record, ...facts }, now)).toBe(expected);
});
