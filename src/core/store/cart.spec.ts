import { DeleteCartProductItem, SetCartProducts, cartReducer } from './cart';

const cart = cartReducer(undefined, new SetCartProducts([{ cart_id: '1', product_id: 'pie' }]));

it('deletes a line from the cart', () => {
  expect(cartReducer(cart, new DeleteCartProductItem({ cart_id: '1' })).products).toEqual([]);
});

it('returns the same state if the cart does not contain the line to delete', () => {
  expect(cartReducer(cart, new DeleteCartProductItem({ cart_id: '2' }))).toBe(cart);
});
