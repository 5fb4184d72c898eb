import type { PaymentGatewayConfig, PaymentGatewayId } from '../../core/records/payment';
import { fitsOrderKind, losesDiscount, mayUseGateway } from './payment-rules';

const granted = { customerPaymentMethods: { viva: true } };

it.each<[string, PaymentGatewayConfig, guest: boolean, admin: boolean, granted: boolean]>([
  ['open to all', {}, true, true, true],
  ['switched off', { active: false }, false, false, false],
  ['switched off for now', { disable_payment_gateway: true }, false, false, false],
  ['kept for administrators', { adminOnly: true }, false, true, false],
  ['kept for chosen customers', { customerOnly: true }, false, false, true],
  ['kept for both', { adminOnly: true, customerOnly: true }, false, true, false],
])('a payment method %s', (_, rules, ...expected) => {
  const gateway = { active: true, ...rules };
  const customers = [null, { admin: true }, granted];
  expect(customers.map(customer => mayUseGateway('viva', gateway, customer))).toEqual(expected);
});

it.each<[PaymentGatewayConfig, delivery: boolean, takeaway: boolean, dinein: boolean]>([
  [{}, true, true, true],
  [{ only_delivery: true, only_takeaway: true }, true, true, false],
  [{ only_dinein: true }, false, false, true],
])('a payment method with %o', (gateway, ...expected) => {
  const orders = [{}, { pickup: true, dinein: false }, { pickup: true, dinein: true }];
  expect(orders.map(order => fitsOrderKind(gateway, order))).toEqual(expected);
});

const online = { onlinePaymentOnly: true, promoCheckbox: true };

it.each<[string, Parameters<typeof losesDiscount>[1], cash: boolean, paypal: boolean]>([
  ['no discount', {}, false, false],
  ['a coupon for everybody', { coupons: [{ timestamp: 1 }] }, false, false],
  ['a coupon for paying online', { coupons: [{ timestamp: 1, online_payment_only: true }] }, true, false],
  ['a promotion for paying at once', { checkboxPromotions: [{ promo_id: 'a', ...online }] }, true, true],
  [
    'one that was not taken',
    { checkboxPromotions: [{ promo_id: 'a', ...online, promoCheckbox: false }] },
    false,
    false,
  ],
])('an order with %s', (_, order, ...expected) => {
  expect([losesDiscount('cash', order), losesDiscount('paypal', order)]).toEqual(expected);
  expect(losesDiscount('viva', order)).toBe(false);
});

it('nobody is offered a method that the app does not know', () => {
  expect(mayUseGateway('newbank' as PaymentGatewayId, { active: true }, { admin: true })).toBe(false);
});
