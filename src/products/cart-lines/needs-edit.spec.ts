import type { Product } from '../../core/records/product';
import { choice, chosen, option, product } from '../options/samples';
import { markNeedsEdit } from './needs-edit';

const soldOut = { availableTotal: false };

it.each<[string, Product, boolean]>([
  ['as ordered', product([option('a', [chosen('x'), choice('y', soldOut)])]), false],
  ['sold out', product([], soldOut), true],
  ['a chosen choice is gone', product([option('a', [chosen('x', soldOut)])]), true],
  ['its option is gone', product([option('a', [chosen('x')], soldOut)]), true],
  ["ingredients can't be changed", product([option('a', [chosen('x')], { ...soldOut, reverseChoices: true })]), false],
  ['an option without a choice is gone', product([option('a', [choice('x')], soldOut)]), false],
  [
    'a bundled product is gone',
    product([option('a', [chosen('x', { bundle: true, bundled_product: product([], soldOut) })])]),
    true,
  ],
  ['a gift', product([], { ...soldOut, gift: true }), false],
  ['the plain pair counts without totals', product([], { activeTotal: 'null', active: true, available: true }), false],
])('needs edit: %s', (_, line, needsEdit) => expect(markNeedsEdit(line).needsEdit).toBe(needsEdit));
