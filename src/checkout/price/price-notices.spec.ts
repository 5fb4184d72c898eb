import type { CheckboxPromotion } from '../../core/records/cart';
import type { AppState } from '../../core/store/root';
import { newGift, noticesOf } from './price-notices';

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

it.each<[string, Partial<CheckboxPromotion>, object | null, boolean]>([
  ['a message if the coupon has ended it', {}, {}, true],
  ['no second message if the server keeps it ticked', { couponSelected: true }, {}, false],
  ['no message for the first price after a reload', {}, null, false],
])('returns for a promotion that the ticked coupon excludes: %s', (_, fields, cartPrices, hasMessage) => {
  const promotion = { promo_id: 'online', promoCheckbox: true, ...fields };
  const state = {
    auth: {},
    cart: {},
    cartPrices: { cartPrices },
    checkboxPromotions: { checkboxPromotions: [promotion] },
  };
  const response = { success: true, checkboxPromotions: [{ promo_id: 'online', couponSelected: true }] };
  expect(!!noticesOf(state as unknown as AppState, response).problem).toBe(hasMessage);
});
