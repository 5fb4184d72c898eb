import type { OrderType } from '../../core/records/delivery';
import type { Category } from '../../core/records/catalog';
import type { Product } from '../../core/records/product';
import { markDeliveryArea, markNeedsEdit, markOpenCategories } from './availability';
import { choice, chosen, option, product } from '../options/samples';

const soldOut = { availableTotal: false };

it.each<[string, Product, boolean]>([
  ['as ordered', product([option('a', [chosen('x'), choice('y', soldOut)])]), false],
  ['sold out', product([], soldOut), true],
  ['a chosen choice is gone', product([option('a', [chosen('x', soldOut)])]), true],
  ['its option is gone', product([option('a', [chosen('x')], soldOut)]), true],
  ['an option without a choice is gone', product([option('a', [choice('x')], soldOut)]), false],
  [
    'a bundled product is gone',
    product([option('a', [chosen('x', { bundle: true, bundled_product: product([], soldOut) })])]),
    true,
  ],
  ['a gift', product([], { ...soldOut, gift: true }), false],
  ['the plain pair counts without totals', product([], { activeTotal: 'null', active: true, available: true }), false],
])('needs edit: %s', (_, line, needsEdit) => expect(markNeedsEdit(line).needsEdit).toBe(needsEdit));

it.each<[string, Partial<Product>, boolean]>([
  ['at home', { category_id: 'open' }, true],
  ['closed at home', { category_id: 'closed' }, false],
  ['at home in no category', { category_id: 'unknown' }, false],
  ['open elsewhere', { category_id: 'closed', categories: [{ category_id: 'closed' }, { category_id: 'open' }] }, true],
  ['only in an offer', { category_id: 'closed', categories: [{ category_id: 'offer' }] }, false],
])('is in an open category: %s', (_, places, open) => {
  const category = (category_id: string, fields: Partial<Category> = {}): Category => ({
    category_id,
    activeTotal: true,
    availableTotal: category_id !== 'closed',
    ...fields,
  });
  const offer = category('offer', { promoCategory: true, check_promo_category_products_availability: true });
  const marked = markOpenCategories(product([], places), [category('open'), category('closed'), offer]);
  expect(marked.product_categories_availability_check).toBe(open);
});

it.each<[string, OrderType | null, Partial<Product>, boolean | undefined]>([
  ['everywhere', 'delivery', {}, false],
  ['in an area that serves the address', 'delivery', { validProductDeliveryAreas: [{ timestamp: '2' }] }, false],
  ['in one that does not', 'delivery', { validProductDeliveryAreas: [{ timestamp: 3 }] }, true],
  ['nowhere, but taken away', 'takeaway', { validProductDeliveryAreas: [{ timestamp: 3 }] }, undefined],
])('is delivered %s', (_, kind, fields, mark) => {
  const areas = [
    { timestamp: 1, status: true },
    { timestamp: 2, status: true },
    { timestamp: 3, status: false },
  ];
  expect(markDeliveryArea(product([], fields), kind, {} as never, areas).notValidDeliveryArea).toBe(mark);
});
