import type { CartCustomOption } from '../../core/records/cart';
import type { CartProduct } from '../../core/records/product';
import { chosen, option, product } from '../../products/options/samples';
import { bagsByAmount, isApplicable, takenExtras } from './order-extras';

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

const choice = { timestamp: 'a', title: 'A', price: '0.5' };
const extra = (type: CartCustomOption['type'], fields: Partial<CartCustomOption> = {}): CartCustomOption => ({
  timestamp: 1,
  type,
  active: true,
  choices: [choice],
  ...fields,
});
const taxed = product([option('o', [chosen('c', { plasticBugTax: true, plasticBugTaxWeight: 1 })])], {
  plasticWrapperTax: true,
  plasticWrapperTaxWeight: 2,
}) as CartProduct;

it.each<[string, CartCustomOption, object | undefined]>([
  ['a tick', extra('checkbox', { choices: [{ ...choice, selected: true }] }), { price: '0.5', selected: true }],
  ['no tick', extra('checkbox'), undefined],
  [
    'a tick out of its hours',
    extra('radio', { choices: [{ ...choice, selected: true, outOfPeriod: true }] }),
    undefined,
  ],
  ['words', extra('text', { choices: [{ ...choice, price: 0, text: 'Hi' }] }), { selected: true, text: 'Hi' }],
  ['blanks for words', extra('text', { choices: [{ ...choice, text: ' ' }] }), undefined],
  [
    'a quantity',
    extra('checkbox', { qtyEnabled: true, choices: [{ ...choice, qty: 3 }] }),
    { price: '0.5', qty: 3, totalPrice: 1.5, selected: true },
  ],
  [
    'a tick without its quantity',
    extra('checkbox', { qtyEnabled: true, choices: [{ ...choice, selected: true }] }),
    undefined,
  ],
  [
    'bags, whatever was chosen',
    extra('plasticTax', { preNameId: 'plastic_bag_tax', choices: [{ ...choice, qty: 9 }] }),
    { price: '0.5', qty: 1, totalPrice: 0.5 },
  ],
  ['wrappers', extra('plasticTax', { preNameId: 'plastic_wrapper_tax' }), { price: '0.5', qty: 2, totalPrice: 1 }],
])('an order takes %s', (_, one, sent) => {
  const { timestamp, title } = choice;
  expect(takenExtras([one], { ...delivery, lines: [taxed] })).toEqual(
    sent
      ? [
          {
            timestamp: 1,
            type: one.type,
            ...(one.preNameId && { preNameId: one.preNameId }),
            choices: [{ timestamp, title, ...sent }],
          },
        ]
      : [],
  );
});

it.each([
  ['delivered', { orderPickup: false, dineIn: false }, '45.80', 2],
  ['taken away', { orderPickup: true, dineIn: false }, '45.80', 2],
  ['at a table', { orderPickup: false, dineIn: true }, '45.80', 0],
  ['before a method is chosen', { orderPickup: null, dineIn: null }, '45.80', 0],
  ['which delivery or tips alone bring to the next bag', { orderPickup: false, dineIn: false }, '43.49', 1],
])('an order takes a bag for every 20€: %s', (_, method, grand_total, bags) => {
  const totals = { grand_total, deliveryCost: 2.5, subtotalOfOmittedCartCustomOptionsFromMinOrder: '1.00' };
  expect(bagsByAmount({ step_price_total: 20 }, totals, method)).toBe(bags);
});
