import type { InfoMessage } from '../core/records/group';
import type { Amount } from '../core/records/scalars';
import { type CartSection, messagesForSection } from './cart-messages';

const from20 = {
  show_in_cart_amount_condition_enabled: true,
  show_in_cart_amount_condition: 'over',
  show_in_cart_amount: '20,00',
} as const;
const below20 = { ...from20, show_in_cart_amount_condition: 'under' } as const;

it.each<[string, Partial<InfoMessage>, Amount | undefined, CartSection[]]>([
  ['without a position', {}, '5.00', ['cart-list']],
  ['with an empty position', { cartPosition: '' }, '5.00', ['cart-list']],
  ['with a position below the prices', { cartPosition: 'below_price' }, '5.00', ['cart-prices']],
  ['with a position beside the coupon code', { cartPosition: 'add_coupon_code_component' }, '5.00', []],
  ['for orders from 20€, if the order costs 20€', from20, '20.00', ['cart-list']],
  ['for orders from 20€, if the order costs less', from20, '19.99', []],
  ['for orders below 20€, if the order costs less', below20, 19.99, ['cart-list']],
  ['for orders below 20€, if the order costs 20€', below20, 20, []],
  ['for orders below 20€, if the price is unknown', below20, undefined, []],
  ['for orders from 0€', { ...from20, show_in_cart_amount: 0 }, '5.00', ['cart-list']],
])('returns the sections of the cart in which a message appears: %s', (_, message, total, places) => {
  const shows = (place: CartSection) => messagesForSection([{ id: '1', ...message }], total, place).length;
  expect((['cart-list', 'cart-prices'] as const).filter(shows)).toEqual(places);
});
