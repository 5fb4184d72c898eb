import type { Coupon } from '../../core/records/loyalty';
import { unusedCouponAmounts } from './coupon-amounts';

it.each<[string, Partial<Coupon>, string[]]>([
  ['worth more than the order could use', { discountType: 'fixed', discount: 5 }, ['3.00']],
  ['of two parts', { discountType: 'combined', discount_fixed: '2,50' }, ['0.50']],
  ['used up', { discountType: 'fixed', discount: 2 }, []],
  ['for a product', { discountType: 'free_product', discount: 5 }, []],
  ['that takes a share', { discountType: 'percent', discount: 20 }, []],
  ['that is not ticked', { discountType: 'fixed', discount: 5, couponCheckbox: false }, []],
])('tells what is left of a coupon %s', (_, coupon, remaining) => {
  expect(unusedCouponAmounts([{ timestamp: 1, couponCheckbox: true, ...coupon }], '2.00')).toEqual(remaining);
});
