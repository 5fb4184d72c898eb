import { newGift } from './price-notices';

it('returns the gift that is new in the cart and still needs choices', () => {
  const options = [{ option_id: 'size' }, { option_id: 'crust' }];
  const [old, plain] = [
    { cart_id: '1', product_id: 'pie', gift: true, options },
    { cart_id: '2', product_id: 'cola', gift: true },
  ];
  const fresh = { cart_id: '3', product_id: 'pizza', product_coupon_timestamp: 1, options };
  const bought = { cart_id: '4', product_id: 'pizza', options };
  expect(newGift([old], [old, plain, bought, fresh])).toBe(fresh);
  expect(newGift([old], [old, plain, bought])).toBeUndefined();
});
