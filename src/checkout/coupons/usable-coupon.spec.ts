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
const order = { orderType: null, preorder: false, inApp: false, hasOnlyPromotions: false, timeZone: 'Europe/Athens' };
const cart = [{ cart_id: '1', product_id: 'cut' }];

it.each<[string, Coupon[], bookings: boolean, number | undefined]>([
  ['the first valid one', [coupon(1, '', { validMinOrder: false }), coupon(2), coupon(3)], false, 2],
  ['not one for use in the store', [coupon(1, '', { use_type: 'instore' }), coupon(2)], false, 2],
  ['none if none is valid', [coupon(1, '', { validDate: false })], false, undefined],
  ['in a booking, the coupon for the booked service', [coupon(1), coupon(2, 'cut')], true, 2],
  ['in a booking, not a coupon for another service', [coupon(1, 'dye'), coupon(2)], true, 2],
])('selects the coupon to offer: %s', (_, coupons, bookings, expected) => {
  expect(usableCoupon(coupons, order, cart, bookings)?.timestamp).toBe(expected);
});
