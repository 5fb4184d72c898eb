import type { Product } from '../../core/records/product';
import { choice, chosen, option, product } from '../options/samples';
import { wrapperCount, wrapperFee } from './wrappers';

const taxed = (plasticWrapperTaxWeight: number) => ({ plasticWrapperTax: true, plasticWrapperTaxWeight });
const drinks = option('drinks', [chosen('cola', { quantity: 2, ...taxed(1) }), choice('water', taxed(1))]);

it.each<[string, Product, number]>([
  ['each piece', product([], { quantity: 3, ...taxed(2) }), 6],
  [
    'one for what is weighed',
    product([], { quantity: 2.5, enable_quantity_step: true, quantity_step: 0.5, ...taxed(2) }),
    2,
  ],
  ['none for half of one', product([], taxed(0.5)), 0],
  ['chosen choices, for each piece', product([drinks], { quantity: 2 }), 4],
  [
    'bundled products, for each piece',
    product([option('main', [chosen('p', { bundle: true, bundled_product: product([drinks], taxed(1)) })])], {
      quantity: 2,
    }),
    6,
  ],
])('counts wrappers: %s', (_, line, count) => expect(wrapperCount(line)).toBe(count));

it.each([
  [true, 0.6],
  [false, 0],
])('charges for wrappers while the store does: %s', (active, fee) => {
  const tax = { timestamp: 1, type: 'plasticTax', preNameId: 'plastic_wrapper_tax', active } as const;
  const line = product([], { quantity: 3, ...taxed(2) });
  expect(wrapperFee(line, [{ ...tax, choices: [{ timestamp: 1, price: '0.10' }] }])).toBe(fee);
});
