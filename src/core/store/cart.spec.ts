import { DeleteCartProductItem, SetCartProducts, cartReducer } from './cart';

it('deletes a cart line, and returns the same state if the line does not exist', () => {
  const cart = cartReducer(undefined, new SetCartProducts([{ cart_id: '1', product_id: 'pie' }]));
  expect(cartReducer(cart, new DeleteCartProductItem({ cart_id: '2' }))).toBe(cart);
  expect(cartReducer(cart, new DeleteCartProductItem({ cart_id: '1' })).products).toEqual([]);
});
