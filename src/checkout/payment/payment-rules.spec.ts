import type { PaymentGatewayConfig, PaymentGatewayId } from '../../core/records/payment';
import { fitsOrderType, losesDiscount, mayUseGateway } from './payment-rules';

const granted = { customerPaymentMethods: { viva: true } };

it.each<[string, PaymentGatewayConfig, guest: boolean, admin: boolean, granted: boolean]>([
  ['for everybody', {}, true, true, true],
  ['not active', { active: false }, false, false, false],
  ['temporarily disabled', { disable_payment_gateway: true }, false, false, false],
  ['only for administrators', { adminOnly: true }, false, true, false],
  ['only for selected customers', { customerOnly: true }, false, false, true],
  ['only for administrators and selected customers', { adminOnly: true, customerOnly: true }, false, true, false],
])(
  'returns whether guests, administrators and selected customers can use a payment method: %s',
  (_, rules, ...expected) => {
    const gateway = { active: true, ...rules };
    const customers = [null, { admin: true }, granted];
    expect(customers.map(customer => mayUseGateway('viva', gateway, customer))).toEqual(expected);
  },
);

it.each<[PaymentGatewayConfig, delivery: boolean, takeaway: boolean, dinein: boolean]>([
  [{}, true, true, true],
  [{ only_delivery: true, only_takeaway: true }, true, true, false],
  [{ only_dinein: true }, false, false, true],
])('returns the order types for which a payment method with the conditions %o can be used', (gateway, ...expected) => {
  const orders = [{}, { pickup: true, dinein: false }, { pickup: true, dinein: true }];
  expect(orders.map(order => fitsOrderType(gateway, order))).toEqual(expected);
});

const online = { onlinePaymentOnly: true, promoCheckbox: true };

it.each<[string, Parameters<typeof losesDiscount>[1], cash: boolean, paypal: boolean]>([
  ['no discount', {}, false, false],
  ['a coupon without conditions', { coupons: [{ timestamp: 1 }] }, false, false],
  ['a coupon for online payment', { coupons: [{ timestamp: 1, online_payment_only: true }] }, true, false],
  ['a promotion for online payment', { checkboxPromotions: [{ promo_id: 'a', ...online }] }, true, true],
  [
    'a promotion that was not selected',
    { checkboxPromotions: [{ promo_id: 'a', ...online, promoCheckbox: false }] },
    false,
    false,
  ],
])(
  'returns whether an order loses its discount if paid by cash, or by PayPal, which confirms payments late: %s',
  (_, order, ...expected) => {
    expect([losesDiscount('cash', order), losesDiscount('paypal', order)]).toEqual(expected);
    expect(losesDiscount('viva', order)).toBe(false);
  },
);

it('hides payment methods that the app does not support', () => {
  expect(mayUseGateway('newbank' as PaymentGatewayId, { active: true }, { admin: true })).toBe(false);
});
