import type { Coupon } from '../../core/records/loyalty';
import { isTaken } from './cash-out';

const coupons = (...points: (number | undefined)[]) =>
  points.map((points, timestamp): Coupon => ({ timestamp, points }));

it.each<[string, [number, Coupon[] | null], [number, Coupon[] | null], boolean]>([
  ['its points are gone', [100, coupons()], [70, coupons()], true],
  ['its coupon is there, and others were earned', [100, coupons()], [95, coupons(30)], true],
  ['only points can be looked at', [100, null], [70, coupons(30)], true],
  ['nothing has changed', [100, coupons(30)], [100, coupons(30)], false],
  ['the coupon is another one', [100, coupons(30)], [100, coupons(30, undefined, 50)], false],
  ['few points have run out', [100, null], [80, null], false],
])('a reward of 30 points, where %s', (_, before, now, expected) => {
  const toBalance = ([active, coupons]: typeof now) => ({ active, coupons });
  expect(isTaken({ points: 30 }, toBalance(before), toBalance(now))).toBe(expected);
});
