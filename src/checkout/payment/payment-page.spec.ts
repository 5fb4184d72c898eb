import type { BillingInfo, PaymentGatewayId } from '../../core/records/payment';
import { useSettings } from '../../core/settings';
import type { AppState } from '../../core/store/root';
import { type Payment, paymentPageUrl } from './payment-page';

const state = {
  auth: { qv_token: 'T' },
  groupApp: { selectedLangugage: 'en', groupApp: { group: 'g', domain: 'g.example', branch_link: 'get.g.example' } },
  platformInfo: {},
} as unknown as AppState;

const billingInfo: BillingInfo = {
  CardHolderName: 'ANNA',
  billAddress: 'Α & Β #3',
  billCity: 'C',
  billZip: '1',
  billState: 'S',
  billCountry: 'GR',
  formatted_mobile: '30-69',
};
const encodedAddress = encodeURIComponent('Α & Β #3');

const payment = (id: PaymentGatewayId, rest: Partial<Payment> = {}): Payment => ({
  gateway: { id, store_id: 's' },
  purpose: 'order',
  order: { order_id: '7', store_id: 's' },
  amount: '9.50',
  ...rest,
});

beforeEach(() => {
  vi.stubGlobal('innerWidth', 1024);
  vi.stubGlobal('innerHeight', 768);
});

const start = 'Authorization=T&save_card=null&save_card_from_order=dnsc';
const end = 'order_id=7&user_platform=browser';
const amount = 'Authorization=T&grand_total=9.50&group=g&store_id=s&selectedLanguage=en';

it.each<[PaymentGatewayId, string]>([
  ['viva', `viva/frame_new.html?${start}&store_id=s&language_code=en&${end}`],
  [
    'piraeus',
    `piraeus/frame.html?${start}&store_id=s&frame_width=680&frame_height=610&CardHolderName=ANNA&billAddress=${encodedAddress}&billCity=C&billZip=1&billState=S&billCountry=GR&formatted_mobile=30-69&language_code=en&${end}`,
  ],
  [
    'nexi',
    `nexi/frame_new.html?${start}&store_id=s&language_code=en&billCity=C&CardHolderName=ANNA&billZip=1&billCountry=GR&billAddress=${encodedAddress}&formatted_mobile=30-69&${end}&token=kept`,
  ],
  [
    'eurobank',
    `eurobank/frame.html?${start}&token=kept&store_id=s&frame_width=680&frame_height=610&language_code=en&billAddress=${encodedAddress}&billCity=C&billZip=1&billState=S&billCountry=GR&formatted_mobile=30-69&${end}`,
  ],
  [
    'alpha',
    `alpha/frame.html?${start}&token=kept&store_id=s&frame_width=680&frame_height=628&language_code=en&billAddress=${encodedAddress}&billCity=C&billZip=1&billCountry=GR&formatted_mobile=30-69&${end}`,
  ],
  ['mypos', `mypos/frame.html?${start}&store_id=s&frame_width=700&frame_height=625&language_code=en&${end}`],
  ['ethniki', `ethniki/frame.html?${start}&store_id=s&frame_width=680&frame_height=610&language_code=en&${end}`],
  ['paypal', `paypal/frame.html?${amount}&branch_link=get.g.example&${end}`],
  ['braintree', `braintree/frame.html?${amount}&order_id=7`],
])('returns the URL of the payment page of %s', (id, address) => {
  expect(paymentPageUrl(payment(id), state, billingInfo, 'kept')).toBe(`https://g.example/${address}`);
});

it.each<[string, Partial<Payment>, string]>([
  [
    'a card is saved without a payment',
    { purpose: 'saveCard', order: undefined },
    'save_card=true&save_card_from_order=null',
  ],
  ['the card is saved with the payment', { shouldSaveCard: true }, 'save_card=null&save_card_from_order=scfo'],
  ['there is no order', { order: undefined }, 'order_id=null'],
  ['a reservation is paid', { purpose: 'reservation' }, 'user_platform=browser&type=reservation'],
])('adds a parameter to the URL of the payment page if %s', (_, rest, parameter) => {
  expect(paymentPageUrl(payment('piraeus', rest), state, billingInfo)).toContain(parameter);
});

it('opens the payment page on the gateway’s own host, unless `paymentPagesUrl` is set', () => {
  const gateway = { id: 'nexi', store_id: 's', url: 'pay.example' } as const;
  expect(paymentPageUrl(payment('nexi', { gateway }), state)).toMatch('https://pay.example/nexi/');
  useSettings({ paymentPagesUrl: 'http://localhost/bank' });
  expect(paymentPageUrl(payment('nexi', { gateway }), state)).toMatch('http://localhost/bank/nexi/');
});
