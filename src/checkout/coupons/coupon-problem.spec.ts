import type { Coupon } from '../../core/records/loyalty';
import { type CouponOrder, couponProblem } from './coupon-problem';

const valid: Coupon = { timestamp: 1, validDate: true, validCombo: true, validMinOrder: true };
const order: CouponOrder = {
  orderType: 'takeaway',
  preorder: false,
  paidOnline: false,
  inApp: false,
  hasOnlyPromotions: false,
  timeZone: 'Europe/Athens',
};
const closed = { validDate: false, validDateException: true };
const later = { validDate: false, preorderValidDateException: true };

it.each<[Partial<Coupon>, Partial<CouponOrder>, string | undefined]>([
  [{}, {}, undefined],
  [{ use_type: 'anywhere' as never }, {}, undefined],
  [{ use_type: 'instore' }, {}, 'coupon-is-not-valid-now'],
  [{ only_kiosk: true }, {}, 'coupon-is-not-valid-now'],
  [closed, {}, 'today-exceptionally-you-cant-use-the-coupon'],
  [closed, { exceptionText: 'Not on 14 February' }, 'Not on 14 February'],
  [
    { ...later, activeFrom: Date.parse('2026-07-03T00:00+03:00') },
    {},
    'your-coupon-is-valid-from 03/07/2026. your-can-select-preorder-to-use-it',
  ],
  [{ validDate: false, validCombo: false }, {}, 'coupon-is-not-valid-now'],
  [{ validCombo: false, validMinOrder: false }, {}, 'cannot-be-combined-with-your-other-choices'],
  [{ validMinOrder: false, delivery_only: true }, {}, 'coupon-requires-a-minimum-order'],
  [{ status: 'pending_confirmation' }, {}, 'coupon-is-pending-confirmation-contact-store'],
  [{ delivery_only: true }, {}, 'is-for-only-delivery'],
  [{ delivery_only: true }, { wasTicked: true }, 'the-coupon-is-for-only-delivery'],
  [{ delivery_only: true }, { orderType: null }, undefined],
  [{ delivery_only: true, dinein_only: true }, {}, 'is-for-only-delivery-and-dine-in'],
  [{ dinein_only: true }, { orderType: 'altdinein' }, undefined],
  [{ delivery_only: true, dinein_only: true, takeaway_only: true }, {}, undefined],
  [{ preorder_only: true }, {}, 'coupon-is-preorder-only-please-select-preorder-to-use-it'],
  [{ preorder_only: true }, { preorder: true }, undefined],
  [{ preorder_only: true }, { isBooking: true }, undefined],
  [{ online_payment_only: true }, {}, 'coupon-is-online-payment-only-please-select-preorder-to-use-it'],
  [{ online_payment_only: true }, { paidOnline: true }, undefined],
  [{ online_payment_only: true }, { paidOnline: undefined }, undefined],
  [
    { online_payment_only: true },
    { paidOnline: undefined, wasTicked: true },
    'coupon-is-online-payment-only-please-select-preorder-to-use-it',
  ],
  [{ only_mobile_apps: true }, {}, 'you-must-download-the-app-to-use-the-coupon'],
  [{ only_mobile_apps: true }, { inApp: true }, undefined],
  [{}, { hasOnlyPromotions: true }, 'cart-products-cant-get-coupon'],
  [{ product_id: 'pie' }, { hasOnlyPromotions: true }, undefined],
])('returns the problem of a coupon %o for an order %o: %s', (coupon, orderFields, expected) => {
  const problem = couponProblem({ ...valid, ...coupon }, { ...order, ...orderFields });
  expect(problem?.messages.map(word => word.replace(/^cart\..*\./, '')).join(' ')).toBe(expected);
});
