import type { Coupon } from '../../core/records/loyalty';
import { isTaken } from './cash-out';

const coupons = (...points: (number | undefined)[]) =>
  points.map((points, timestamp): Coupon => ({ timestamp, points }));

it.each<[string, [number, Coupon[] | null], [number, Coupon[] | null], boolean]>([
  ['the balance has dropped by 30 points', [100, coupons()], [70, coupons()], true],
  ['there is a new coupon for 30 points, but the balance has dropped less', [100, coupons()], [95, coupons(30)], true],
  ['the balance has dropped, and the earlier coupons are unknown', [100, null], [70, coupons(30)], true],
  ['balance and coupons are the same', [100, coupons(30)], [100, coupons(30)], false],
  ['the new coupons cost other amounts', [100, coupons(30)], [100, coupons(30, undefined, 50)], false],
  ['the balance has dropped by fewer points', [100, null], [80, null], false],
])(
  'finds out from balance and coupons whether a request without a response has spent 30 points: %s',
  (_, before, now, expected) => {
    const toBalance = ([active, coupons]: typeof now) => ({ active, coupons });
    expect(isTaken({ points: 30 }, toBalance(before), toBalance(now))).toBe(expected);
  },
);
