import type { Product } from '../../core/records/product';
import { choice, chosen, option, product } from '../options/samples';
import { bagCount, wrapperCount, wrapperFee } from './packaging';

const taxed = (plasticWrapperTaxWeight: number) => ({ plasticWrapperTax: true, plasticWrapperTaxWeight });
const drinks = option('drinks', [chosen('cola', { quantity: 2, ...taxed(1) }), choice('water', taxed(1))]);

it.each<[string, Product, number]>([
  ['per piece', product([], { quantity: 3, ...taxed(2) }), 6],
  [
    'one item for a product sold by weight',
    product([], { quantity: 2.5, enable_quantity_step: true, quantity_step: 0.5, ...taxed(2) }),
    2,
  ],
  ['none for half a wrapper', product([], taxed(0.5)), 0],
  ['ticked choices, per piece', product([drinks], { quantity: 2 }), 4],
  [
    'bundled products, per piece',
    product([option('main', [chosen('p', { bundle: true, bundled_product: product([drinks], taxed(1)) })])], {
      quantity: 2,
    }),
    6,
  ],
])('calculates the number of taxed wrappers for a product: %s', (_, line, count) =>
  expect(wrapperCount(line)).toBe(count),
);

it.each([
  [true, 0.6],
  [false, 0],
])('charges the fee for plastic wrappers only if the store has activated it: activated %s, fee %s', (active, fee) => {
  const tax = { timestamp: 1, type: 'plasticTax', preNameId: 'plastic_wrapper_tax', active } as const;
  const line = product([], { quantity: 3, ...taxed(2) });
  expect(wrapperFee(line, [{ ...tax, choices: [{ timestamp: 1, price: '0.10' }] }])).toBe(fee);
});

const bagged = (plasticBugTaxWeight: number, fields: Partial<Product> = {}) =>
  product([], { plasticBugTax: true, plasticBugTaxWeight, ...fields });
const bundled = option('main', [chosen('p', { bundle: true, bundled_product: bagged(0.5) })]);

it.each<[string, Product[], number]>([
  ['no bag for 0.05 of a bag', [bagged(0.05)], 0],
  ['one bag for 0.06 of a bag', [bagged(0.06)], 1],
  ['no second bag for an excess of 0.21', [bagged(1), bagged(0.21)], 1],
  ['second bag for an excess of 0.22', [bagged(1), bagged(0.22)], 2],
  ["separate bag for products that don't share one", [bagged(0.5), bagged(0.5, { separatePlasticBag: true })], 2],
  [
    'one item for a product sold by weight',
    [bagged(0.3, { quantity: 2.5, enable_quantity_step: true, quantity_step: 0.5 })],
    1,
  ],
  ['bundled products, per piece', [{ ...bagged(0.25), quantity: 3, options: [bundled] }], 3],
  ['no bag for products without the tax', [product([], { plasticBugTaxWeight: 4 })], 0],
])('calculates the number of taxed plastic bags for an order: %s', (_, lines, count) =>
  expect(bagCount(lines)).toBe(count),
);
