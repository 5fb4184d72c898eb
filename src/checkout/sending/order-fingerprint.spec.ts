import type { OrderRequest, InFlightOrder } from '../../core/records/order';
import type { CartProduct, OptionChoice } from '../../core/records/product';
import { orderFingerprint } from './order-fingerprint';

const half = (topping: string, chosen = true): OptionChoice =>
  ({
    choice_id: 'half',
    is_preselected: true,
    bundled_product: {
      product_id: 'margherita',
      options: [{ option_id: 'extra', choices: [{ choice_id: topping, is_preselected: chosen }] }],
    },
  }) as OptionChoice;

const pizza = {
  cart_id: '1',
  product_id: 'pizza',
  quantity: 2,
  options: [{ option_id: 'halves', choices: [half('olives')] }],
} as CartProduct;

const cola = (text: string) =>
  ({ cart_id: '2', product_id: 'cola', quantity: 1, options: [{ option_id: 'comments', text }] }) as CartProduct;

const request = {
  store_id: 'grill',
  firstName: 'Anna',
  selectedLanguage: 'en',
  generalComments: undefined,
  pickup: false,
  dinein: false,
  address_id: 'home',
  formatted_address: '12 Elias Street',
  address_unverified: true,
  floor: '1',
  preorder_time: '',
  selectedPaymentMethodID: 'cash',
  versionNumber: '1',
  deliveryCost: 1,
  cartCustomOptions: [{ timestamp: 1, choices: [{ timestamp: 2, qty: 1 }] }],
  coupons: [{ timestamp: 5, couponCheckbox: true }],
  checkboxPromotions: [{ promo_id: 'p', promoCheckbox: true }],
  cart: [pizza, cola('No ice')],
  customerInvoice: {},
} as unknown as OrderRequest;
const order: InFlightOrder = { request, customer_id: 'anna', grand_total: '21.00', earlier: [], posts: 0, sent_at: 0 };

const withCart = (change: Partial<CartProduct>) => ({ cart: [{ ...pizza, ...change }, request.cart[1]] });

it.each<[string, Partial<OrderRequest>, rest?: Partial<InFlightOrder>]>([
  ['customer', {}, { customer_id: 'ben' }],
  ['total', {}, { grand_total: 10.5 }],
  ['store', { store_id: 'café' }],
  ['quantity', withCart({ quantity: 1 })],
  ['choice within a bundle', withCart({ options: [{ option_id: 'halves', choices: [half('ham')] }] })],
  ['text in an option', { cart: [pizza, cola('Extra ice')] }],
  ['number of lines', { cart: [pizza] }],
  ['order type', { pickup: true }],
  ['table', { dinein_table_id: '7' }],
  ['car', { carTakeAwayPlateNumber: 'ABC 123' }],
  ['address', { address_id: 'work' }],
  ['floor', { floor: '2' }],
  ['preorder time', { preorder_time: '20:00' }],
  ['appointment', { reservation_hour: '10:30' }],
  ['payment method', { selectedPaymentMethodID: 'viva' }],
  ['comment', { generalComments: 'No onions' }],
  ['tip', { cartCustomOptions: [{ timestamp: 1, type: 'checkbox', choices: [{ timestamp: 2, qty: 2 }] }] }],
  ['coupon', { coupons: [] }],
  ['promotion', { checkboxPromotions: [{ promo_id: 'p', promoCheckbox: false }] }],
  ['company on the invoice', { customerInvoice: { vatNumber: '801234567' } }],
])('returns a different fingerprint for an order with a different %s', (_, changes, rest = {}) => {
  expect(orderFingerprint({ ...order, ...rest, request: { ...request, ...changes } })).not.toBe(
    orderFingerprint(order),
  );
});

it.each<[string, Partial<OrderRequest>, rest?: Partial<InFlightOrder>]>([
  ['language and app version', { selectedLanguage: 'el', versionNumber: '2', platform: 'facebook' }],
  ['the result of the address check', { formatted_address: 'Ηλία 12', address_unverified: false, userLat: 37.1 }],
  [
    'the details of the price response',
    { ...withCart({ productTotal: '21.00', options: [{ ...pizza.options![0], title: 'Halves' }] }), deliveryCost: '1' },
    { grand_total: 21 },
  ],
  ['the sequence of their lines', { cart: [...request.cart].reverse() }],
  ['whether a value is missing or empty', { generalComments: '', preorder_time: undefined, dinein: null }],
  ['the number and time of the requests', {}, { posts: 2, sent_at: 9, earlier: ['7'], lost: true }],
])('returns the same fingerprint for orders that differ only in %s', (_, changes, rest = {}) => {
  expect(orderFingerprint({ ...order, ...rest, request: { ...request, ...changes } })).toBe(orderFingerprint(order));
});
