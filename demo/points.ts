import type { PointsRecord, UserPoints } from '../src/core/records/loyalty';
import type { SignedCall } from './call';

/** Points of a known customer, by mobile number, from before the demo. */
export const seededPoints = (mobile: string): [string, PointsRecord[]] => [
  mobile,
  [{ timestamp: Date.parse('2026-01-10'), type: 'login_register', points: 45, status: 'active' }],
];

export function customerPoints({ customer, state }: SignedCall) {
  const records = state.points.get(customer.mobile) ?? [];
  const sum = (status: PointsRecord['status']) =>
    records
      .filter(record => record.status === status)
      .reduce((total, { points = 0, used_points = 0 }) => total + points - used_points, 0);
  const data: UserPoints = { pointsSystem: { active: sum('active'), pending: sum('pending') }, records };
  return { success: true, data };
}
