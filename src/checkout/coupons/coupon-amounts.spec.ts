import type { Coupon } from '../../core/records/loyalty';
import { unusedCouponAmounts } from './coupon-amounts';

it.each<[string, Partial<Coupon>, string[]]>([
  ['worth more than the order', { discountType: 'fixed', discount: 5 }, ['3.00']],
  ['with a fixed and a percentage part', { discountType: 'combined', discount_fixed: '2,50' }, ['0.50']],
  ['that is used completely', { discountType: 'fixed', discount: 2 }, []],
  ['for a free product', { discountType: 'free_product', discount: 5 }, []],
  ['with a percentage', { discountType: 'percent', discount: 20 }, []],
  ['that is not ticked', { discountType: 'fixed', discount: 5, couponCheckbox: false }, []],
])('returns the unused amount of a coupon %s', (_, coupon, remaining) => {
  expect(unusedCouponAmounts([{ timestamp: 1, couponCheckbox: true, ...coupon }], '2.00')).toEqual(remaining);
});
