import type { CartCustomOption } from '../../core/records/cart';
import type { CartProduct } from '../../core/records/product';
import { chosen, option, product } from '../../products/options/samples';
import { bagsByAmount, isApplicable, chosenExtras } from './order-extras';

const delivery = { pickup: false, dinein: false, payment: null };
const takeaway = { ...delivery, pickup: true };
const table = { ...delivery, dinein: true };

it.each<[string, Partial<CartCustomOption>, object, boolean]>([
  ['without conditions', {}, delivery, true],
  ['that is not active', { active: false }, delivery, false],
  ['for the kiosk only', { only_kiosk: true }, delivery, false],
  ['at a table, not enabled there', {}, table, false],
  ['at a table, enabled there', { showInDinein: true, deliveryOnly: true }, table, true],
  ['for delivery, in a take-away order', { deliveryOnly: true }, takeaway, false],
  ['for delivery, before an order type is chosen', { deliveryOnly: true }, { ...delivery, pickup: null }, true],
  ['for take-away, before an order type is chosen', { pickupOnly: true }, { ...delivery, pickup: null }, false],
  ['for delivery only and take-away only', { pickupOnly: true, deliveryOnly: true }, takeaway, false],
  [
    'for online payment, if the order is paid in cash',
    { onlinePaymentOnly: true },
    { ...delivery, payment: 'cash' },
    false,
  ],
  ['for online payment, before a payment method is chosen', { onlinePaymentOnly: true }, delivery, true],
])('returns whether an extra is available: %s', (_, option, order, applicable) => {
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
  [
    'a selected choice',
    extra('checkbox', { choices: [{ ...choice, selected: true }] }),
    { price: '0.5', selected: true },
  ],
  ['no unselected choice', extra('checkbox'), undefined],
  [
    'no choice that was selected before the order type changed',
    extra('checkbox', { pickupOnly: true, choices: [{ ...choice, selected: true }] }),
    undefined,
  ],
  [
    'no selected choice outside its hours',
    extra('radio', { choices: [{ ...choice, selected: true, outOfPeriod: true }] }),
    undefined,
  ],
  ['a text', extra('text', { choices: [{ ...choice, price: 0, text: 'Hi' }] }), { selected: true, text: 'Hi' }],
  ['no text of spaces only', extra('text', { choices: [{ ...choice, text: ' ' }] }), undefined],
  [
    'a quantity',
    extra('checkbox', { qtyEnabled: true, choices: [{ ...choice, qty: 3 }] }),
    { price: '0.5', qty: 3, totalPrice: 1.5, selected: true },
  ],
  [
    'no selected choice without a quantity',
    extra('checkbox', { qtyEnabled: true, choices: [{ ...choice, selected: true }] }),
    undefined,
  ],
  [
    'the calculated number of bags',
    extra('plasticTax', { preNameId: 'plastic_bag_tax', choices: [{ ...choice, qty: 9 }] }),
    { price: '0.5', qty: 1, totalPrice: 0.5 },
  ],
  [
    'the calculated number of wrappers',
    extra('plasticTax', { preNameId: 'plastic_wrapper_tax' }),
    { price: '0.5', qty: 2, totalPrice: 1 },
  ],
])('adds %s to the extras of the order', (_, extraOption, sent) => {
  const { timestamp, title } = choice;
  expect(chosenExtras([extraOption], { ...delivery, lines: [taxed] })).toEqual(
    sent
      ? [
          {
            timestamp: 1,
            type: extraOption.type,
            ...(extraOption.preNameId && { preNameId: extraOption.preNameId }),
            choices: [{ timestamp, title, ...sent }],
          },
        ]
      : [],
  );
});

it.each([
  ['for delivery', { orderPickup: false, dineIn: false }, '45.80', 2],
  ['for take-away', { orderPickup: true, dineIn: false }, '45.80', 2],
  ['at a table', { orderPickup: false, dineIn: true }, '45.80', 0],
  ['before an order type is chosen', { orderPickup: null, dineIn: null }, '45.80', 0],
  ['without counting delivery and tips', { orderPickup: false, dineIn: false }, '43.49', 1],
])('returns the number of bags if the store adds one for every 20€: %s', (_, method, grand_total, bags) => {
  const totals = { grand_total, deliveryCost: 2.5, subtotalOfOmittedCartCustomOptionsFromMinOrder: '1.00' };
  expect(bagsByAmount({ step_price_total: 20 }, totals, method)).toBe(bags);
});
