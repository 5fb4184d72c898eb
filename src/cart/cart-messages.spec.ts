import type { InfoMessage } from '../core/records/group';
import type { Amount } from '../core/records/scalars';
import { type MessagePlace, messagesAt } from './cart-messages';

const from20 = {
  show_in_cart_amount_condition_enabled: true,
  show_in_cart_amount_condition: 'over',
  show_in_cart_amount: 20,
} as const;
const below20 = { ...from20, show_in_cart_amount_condition: 'under' } as const;

it.each<[string, Partial<InfoMessage>, Amount | undefined, MessagePlace[]]>([
  ['anywhere', {}, '5.00', ['cart-list']],
  ['below the prices', { cartPosition: 'below_price' }, '5.00', ['cart-prices']],
  ['beside the coupon code', { cartPosition: 'add_coupon_code_component' }, '5.00', []],
  ['for an amount that is reached', from20, '20.00', ['cart-list']],
  ['for an amount that is not', from20, '19.99', []],
  ['for less than that', below20, 19.99, ['cart-list']],
  ['for less, at the limit', below20, 20, []],
  ['for an amount, before there is one', below20, undefined, []],
  ['for no amount at all', { ...from20, show_in_cart_amount: 0 }, '5.00', ['cart-list']],
])('a notice %s', (_, message, total, places) => {
  const shows = (place: MessagePlace) => messagesAt([{ id: '1', ...message }], total, place).length;
  expect((['cart-list', 'cart-prices'] as const).filter(shows)).toEqual(places);
});
