import type { CartProduct } from '../../core/records/product';
import { option } from '../options/samples';
import { type LineContext, amountOf, notesOf, pointsOf, problemsOf, totalOf } from './line-notes';

const dish: CartProduct = {
  cart_id: '1',
  product_id: 'dish',
  quantity: 2,
  productTotal: '5.00',
  activeTotal: true,
  availableTotal: true,
  product_categories_availability_check: true,
};
const context: LineContext = {
  group: {
    group: 'demo',
    pointsSystem: true,
    points: { rules: [{ type: 'order', points_ratio: 1, amount_ratio: 2 }] },
  },
  store: { store_id: 'shop', design_settings: { showPointRulesOnProductItems: true } },
  orderType: 'delivery',
  isForLaterDay: false,
  address: null,
  preorderOnlyProducts: {},
  points: 12,
  translate: (key, values) => [key.slice(key.lastIndexOf('.') + 1), ...Object.values(values ?? {})].join(' '),
};
const byProduct = { ...context, store: { store_id: 'shop', overridePromoItemsForPointsSystem: true } };

const weighed = { enable_quantity_step: true, quantity_step: 0.5, quantity: 1.5 };

it.each<[Partial<CartProduct>, amount: string, unitPrice: string]>([
  [{}, '2 x', ''],
  [{ disable_qty: true }, '', ''],
  [weighed, '1.5 x', ''],
  [{ ...weighed, quantity_step_kind: 'kg', price: 12, price_dinein: 14 }, '1.5kg', '(14.00€/kg)'],
])('returns quantity and unit price of a cart line with %o', (fields, amount, unitPrice) => {
  expect(amountOf({ ...dish, ...fields }, 'dinein')).toEqual({ amount, unitPrice });
});

it.each<[Partial<CartProduct>, hideZero: boolean, former: string, current: string]>([
  [{}, true, '', '5.00€'],
  [{ productTotal: '0.00' }, false, '', '0.00€'],
  [{ productTotal: '0.00' }, true, '', ''],
  [{ specialPrice: 2, specialPriceTotal: '4.00' }, false, '5.00€', '4.00€'],
  [{ gift: true }, false, '', ''],
])('returns the price of a cart line with %o', (fields, hideZero, former, current) => {
  expect(totalOf({ ...dish, ...fields }, hideZero)).toEqual({ former, current });
});

const soldOut = { availableTotal: false };
const size = option('Size', [], { is_require: true });

it.each<[string, Partial<CartProduct>, Partial<LineContext>, string[]]>([
  ['none if the product is available', {}, {}, []],
  ['required choice missing', { options: [size] }, {}, ['you-must-make-a-choice']],
  ['none if the option that lacks a choice is sold out', { options: [{ ...size, availableTotal: false }] }, {}, []],
  ['sold out', soldOut, {}, ['product-needs-to-be-deleted']],
  [
    'more than the maximum quantity',
    { ...soldOut, notValidMaxQuantity: true, maxQuantityInCart: 5 },
    {},
    ['product-needs-to-be-deleted', 'you-have-exceeded-the-max-quantity (5)'],
  ],
  [
    'available by preorder only',
    soldOut,
    { preorderOnlyProducts: { dish: true } },
    ['product-is-only-for-preorder-right-now'],
  ],
  ['changed since it was added', { needsEdit: true }, {}, ['product-needs-to-be-edited']],
  ['not available for this order type', { needsEdit: true, pickup: true }, {}, ['only-for-pick-up']],
  [
    'changed since it was added; for take-away only, as is the order',
    { needsEdit: true, pickup: true },
    { orderType: 'takeaway' },
    ['product-needs-to-be-edited'],
  ],
  ['stock is 0', { availability_stock_enabled: true, availability_stock: 0 }, {}, ['available-stock: 0']],
  [
    'none if the stock is 0 today, but not on the day of the preorder',
    {
      availability_stock_enabled: true,
      availability_stock: 0,
      preorder_availability_stock_enabled: true,
      preorder_availability_stock: 3,
    },
    { isForLaterDay: true },
    [],
  ],
])('returns the problems of a cart line: %s', (_, fields, changes, expected) => {
  expect(problemsOf({ ...dish, ...fields }, { ...context, ...changes })).toEqual(expected);
});

it('returns the notes on a cart line about minimum order, delivery charge and points', () => {
  const ice = { ...dish, do_not_include_in_min_order: true, extra_delivery_charge: 2 };
  const texts = (line: CartProduct, context: LineContext) => notesOf(line, context).map(({ text }) => text);
  expect(texts(ice, context)).toEqual(['not-counted-for-minimum', 'charged-when-alone 2']);
  expect(texts(ice, { ...context, orderType: 'takeaway' })).toEqual([]);
  expect(texts({ ...dish, pointsSystemException: true }, byProduct)).toEqual(['product-is-point-exception']);
  expect(texts({ ...dish, pointsSystemWeight: 2 }, byProduct)).toEqual(['you-win-points x 2']);
  expect(texts({ ...dish, pointsSystemWeight: 2 }, { ...byProduct, points: '0.00' })).toEqual([]);
  expect(notesOf({ ...dish, pointsSystemWeight: 2 }, byProduct)).toMatchObject([{ isPositive: true }]);
});

it.each<[Partial<CartProduct>, LineContext, number | undefined]>([
  [{ productTotal: '5.00€' }, context, 3],
  [{ productTotal: '2.98' }, context, 1],
  [{ specialPriceTotal: '2.00' }, context, 1],
  [{ specialPriceTotal: '0.00' }, context, 3],
  [{ promo: true }, context, undefined],
  [{ category: { category_id: 'deals', name: 'Deals', promo: true } }, context, undefined],
  [{ points: '7' }, byProduct, 7],
  [{ points: '0' }, byProduct, undefined],
  [{}, { ...context, points: '0' }, undefined],
])('returns the points that a cart line with %o earns', (fields, context, points) => {
  expect(pointsOf({ ...dish, ...fields }, context)).toBe(points);
});
