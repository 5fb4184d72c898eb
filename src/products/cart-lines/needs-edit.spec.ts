import type { Product } from '../../core/records/product';
import { choice, chosen, option, product } from '../options/samples';
import { markNeedsEdit } from './needs-edit';

const soldOut = { availableTotal: false };

it.each<[string, Product, boolean]>([
  [
    'unchanged product, an unticked choice is sold out',
    product([option('a', [chosen('x'), choice('y', soldOut)])]),
    false,
  ],
  ['product sold out', product([], soldOut), true],
  ['ticked choice sold out', product([option('a', [chosen('x', soldOut)])]), true],
  ['option with a ticked choice sold out', product([option('a', [chosen('x')], soldOut)]), true],
  [
    'option with default ingredients sold out',
    product([option('a', [chosen('x')], { ...soldOut, reverseChoices: true })]),
    false,
  ],
  ['option without a ticked choice sold out', product([option('a', [choice('x')], soldOut)]), false],
  [
    'bundled product sold out',
    product([option('a', [chosen('x', { bundle: true, bundled_product: product([], soldOut) })])]),
    true,
  ],
  ['gift sold out', product([], { ...soldOut, gift: true }), false],
  [
    '`active` and `available` are true, `activeTotal` and `availableTotal` are missing',
    product([], { activeTotal: 'null', active: true, available: true }),
    false,
  ],
])('checks whether the customer has to edit a cart line: %s', (_, line, needsEdit) =>
  expect(markNeedsEdit(line).needsEdit).toBe(needsEdit),
);
