import type { Coupon } from '../../core/records/loyalty';
import { usableCoupon } from './usable-coupon';

const coupon = (timestamp: number, product_id?: string, rest: Partial<Coupon> = {}): Coupon => ({
  timestamp,
  product_id,
  validDate: true,
  validCombo: true,
  validMinOrder: true,
  ...rest,
});
const order = { orderType: null, preorder: false, inApp: false, onlyPromotions: false, zone: 'Europe/Athens' };
const cart = [{ cart_id: '1', product_id: 'cut' }];

it.each<[string, Coupon[], bookings: boolean, number | undefined]>([
  ['the first that is valid', [coupon(1, '', { validMinOrder: false }), coupon(2), coupon(3)], false, 2],
  ['none that the cart hides', [coupon(1, '', { use_type: 'instore' }), coupon(2)], false, 2],
  ['none where none is', [coupon(1, '', { validDate: false })], false, undefined],
  ['for bookings, that of a booked service', [coupon(1), coupon(2, 'cut')], true, 2],
  ['for bookings, never that of another service', [coupon(1, 'dye'), coupon(2)], true, 2],
])('customers are reminded of a coupon: %s', (_, coupons, bookings, expected) => {
  expect(usableCoupon(coupons, order, cart, bookings)?.timestamp).toBe(expected);
});
