import type { CartProduct } from '../../core/records/product';
import { cartCount, cartIndex, fitsCartMaximum, nextCartId, stepDown, stepUp } from './cart-lines';

const line = (fields: Partial<CartProduct>): CartProduct => ({ product_id: 'soup', cart_id: '1', ...fields });
const soldByHalves = { enable_quantity_step: true, quantity_step: '0.5' };

it('counts the pieces in the cart; a product sold by weight or in a fixed quantity counts as one', () => {
  const lines = [
    line({ quantity: 3 }),
    line({ quantity: 2, disable_qty: true }),
    line({ quantity: 1.5, ...soldByHalves }),
    line({ product_id: 'cake' }),
  ];
  expect(cartCount(lines)).toBe(6);
  expect(cartCount(null)).toBe(0);

  const { units, firstLineByProduct: firstLine } = cartIndex([line({ gift: true }), ...lines]);
  expect([...units]).toEqual([
    ['soup', 7],
    ['cake', 1],
  ]);
  expect(firstLine.get('soup'), 'first line that is not a gift').toBe(lines[0]);
});

it.each([
  [{ quantity: 1 }, 0, 2],
  [{ quantity: 49, max_quantity: 3 }, 48, 50],
  [{ quantity: 50 }, 49, 50],
  [{ quantity: 0.5, ...soldByHalves }, 0, 1],
  [{ quantity: 1, min_quantity: 1, ...soldByHalves }, 1, 1.5],
  [{ quantity: 0.5, min_quantity: 0.5, ...soldByHalves }, 0, 1],
  [{ quantity: 4.5, max_quantity: 5, ...soldByHalves }, 4, 4.5],
  [{ quantity: 49.5, ...soldByHalves }, 49, 49.5],
  [{ quantity: 0.2, enable_quantity_step: true, quantity_step: 0.1 }, 0.1, 0.3],
])(
  'returns the quantity after a tap on the minus or plus button: cart line with %j, minus: %d, plus: %d',
  (fields, down, up) => {
    expect([stepDown(line(fields)), stepUp(line(fields))]).toEqual([down, up]);
  },
);

it.each([
  [{ cart_id: '1', quantity: 3 }, true],
  [{ cart_id: '1', quantity: 4 }, false],
  [{ cart_id: undefined, quantity: 2 }, false],
  [{ cart_id: '1', quantity: 9, maxQuantityInCart: 0 }, true],
])('checks whether a cart line with %j stays within the maximum quantity per product: %s', (fields, fits) => {
  const lines = [line({ quantity: 2 }), line({ cart_id: '2', quantity: 2 }), line({ product_id: 'cake', quantity: 9 })];
  expect(fitsCartMaximum(lines, { product_id: 'soup', maxQuantityInCart: 5, ...fields })).toBe(fits);
});

it('creates a different id for each cart line', () => {
  const ids = Array.from({ length: 50 }, nextCartId);
  expect(new Set(ids).size).toBe(50);
});
