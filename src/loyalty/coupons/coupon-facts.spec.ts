import { formatDate } from '@angular/common';
import type { Coupon, DiscountType } from '../../core/records/loyalty';
import {
  couponTitle,
  couponBenefits,
  lastValidDay,
  minimumOrder,
  filterByChannel,
  orderTypeLimitKey,
  displayedStatus,
} from './coupon-facts';

it.each<[Partial<Coupon>, string[]]>([
  [{ discountType: 'percent', discount: '10' }, ['-10%']],
  [{ discountType: 'fixed', discount: '2.50' }, ['-2.50€']],
  [{ discount: 5 }, ['-5€']],
  [{ discountType: 'newer' as DiscountType, discount: 5 }, ['-5€']],
  [{ discountType: 'combined', discount_percent: '10', discount_fixed: '2.50' }, ['-10% & -2.50€']],
  [{ discountType: 'combined', discount_percent: '10' }, []],
  [{ discountType: 'free_product', discount: 1, product: 'Coffee' }, ['free']],
  [{ discount: 0, product_id: 'pie' }, ['free']],
  [{ discount: '0', product_id: 'pie', classic_offer_product: true, tag_comment: '1+1' }, ['1+1']],
  [{ discount: 2, product_id: 'pie' }, ['-2€']],
  [{ discountType: 'percent', discount: 50, product_id: 'pie' }, ['-50%', 'free']],
])('lists the benefits of the coupon %o: %o', (coupon, expected) => {
  expect(couponBenefits(coupon)).toEqual(expected);
});

it.each([
  ['5€ off your next order', '5€ off your next order'],
  ['For our friends', '-5€ For our friends'],
  ['For orders from 25€', '-5€ For orders from 25€'],
])('puts the discount before the name of a coupon, unless the name contains it: “%s”', (description, expected) => {
  expect(couponTitle({ discountType: 'fixed', discount: 5, description })).toBe(expected);
  expect(couponTitle({ discountType: 'free_product', description })).toBe(description);
});

it.each([
  [10, '10.00€'],
  ['10,00', '10,00€'],
  ['0', ''],
  ['0.00', ''],
  [undefined, ''],
])('returns the minimum order %o as "%s"', (appliesToOrderGreaterThan, expected) => {
  expect(minimumOrder({ appliesToOrderGreaterThan })).toBe(expected);
});

it('shows a coupon as active only once its period of validity has begun', () => {
  const [now, coupon] = [Date.now(), { status: 'active', activeFrom: `${Date.now() + 1000}` } as const];
  expect([displayedStatus(coupon, now), displayedStatus(coupon, now + 2000)]).toEqual([undefined, 'active']);
});

it('returns the last day of a coupon that ends at midnight, even if the clocks change on that day', () => {
  const end = Date.parse('2025-03-31T00:00+03:00');
  for (const activeTo of [end, `${end}`])
    expect(formatDate(lastValidDay(activeTo, 'Europe/Athens'), 'dd/MM/yyyy', 'en')).toBe('30/03/2025');
});

it.each<[Partial<Coupon>, string | undefined]>([
  [{ delivery_only: true }, 'delivery'],
  [{ takeaway_only: true, delivery_only: true }, 'delivery-and-takeaway'],
  [{ takeaway_only: true, dinein_only: true }, 'dine-in-and-takeaway'],
  [{ takeaway_only: true, dinein_only: true, delivery_only: true }, undefined],
  [{}, undefined],
])('returns the order types to which the coupon %o is limited: %s', (coupon, expected) => {
  expect(orderTypeLimitKey(coupon)?.split('is-for-only-')[1]).toBe(expected);
});

it('lists the coupons for the app and the coupons for the kiosk separately', () => {
  const [app, both, kiosk] = [{}, { kiosk: true }, { kiosk: true, only_kiosk: true }];
  expect(filterByChannel([app, both, kiosk], 'quenvo')).toEqual([app, both]);
  expect(filterByChannel([app, both, kiosk], 'kiosk')).toEqual([both, kiosk]);
});
