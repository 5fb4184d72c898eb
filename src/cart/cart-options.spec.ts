import type { CartCustomOption } from '../core/records/cart';
import { isApplicable } from './cart-options';

const delivery = { pickup: false, dinein: false, payment: null };
const takeaway = { ...delivery, pickup: true };
const table = { ...delivery, dinein: true };

it.each<[string, Partial<CartCustomOption>, object, boolean]>([
  ['for everybody', {}, delivery, true],
  ['switched off', { active: false }, delivery, false],
  ['of the kiosk', { only_kiosk: true }, delivery, false],
  ['at a table', {}, table, false],
  ['made for tables', { showInDinein: true, deliveryOnly: true }, table, true],
  ['for delivery, taken away', { deliveryOnly: true }, takeaway, false],
  ['for delivery, before a method is chosen', { deliveryOnly: true }, { ...delivery, pickup: null }, true],
  ['for take-away, before a method is chosen', { pickupOnly: true }, { ...delivery, pickup: null }, false],
  ['for both, which is for none', { pickupOnly: true, deliveryOnly: true }, takeaway, false],
  ['paid online, in cash', { onlinePaymentOnly: true }, { ...delivery, payment: 'cash' }, false],
  ['paid online, before that is known', { onlinePaymentOnly: true }, delivery, true],
])('an extra %s', (_, option, order, applicable) => {
  const extra: CartCustomOption = { timestamp: '1', type: 'checkbox', active: true, ...option };
  expect(isApplicable(extra, { ...delivery, ...order })).toBe(applicable);
});
