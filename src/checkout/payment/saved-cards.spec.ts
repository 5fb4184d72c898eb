import type { PaymentGatewayConfig, SavedCard } from '../../core/records/payment';
import type { Store } from '../../core/records/store';
import { cardPageVisibility, cardGateways, accountsForNewCard, storeIdsForNewCard } from './card-accounts';
import { cardsFor, matchCards } from './saved-cards';

const bank = (mid: string, rest: PaymentGatewayConfig = {}) => ({ active: true, tokenization: true, mid, ...rest });
const stores: Store[] = [
  {
    store_id: 'a',
    store_name: 'A',
    paymentGateways: { eurobank: bank('one'), viva: { active: true, publicKey: 'v' } },
  },
  { store_id: 'b', store_name: 'B', paymentGateways: { eurobank: bank('one') } },
  { store_id: 'c', store_name: 'C', paymentGateways: { eurobank: bank('two'), alpha: bank('x', { adminOnly: true }) } },
];
const saved = (rest: Partial<SavedCard> = {}, publicKey = 'one'): SavedCard => ({
  timestamp: 1,
  paymentGateway: 'eurobank',
  stores: [{ store_id: 'a', publicKey, token: 'T', billingInfo: { billZip: '1' } }],
  ...rest,
});
const match = (card: SavedCard, customer = {}) => matchCards([card], stores, cardGateways(stores, customer));

it('lets the customer use a saved card in all stores with the same merchant account', () => {
  const [card] = match(saved());
  expect(card).toMatchObject({
    invalid: false,
    stores: [
      { store_id: 'a', token: 'T' },
      { store_id: 'b', store_name: 'B', token: 'T', billingInfo: { billZip: '1' } },
    ],
  });
  expect(stores.map(store => cardsFor([card], 'eurobank', store).length)).toEqual([1, 1, 0]);
  expect(cardsFor([card], 'viva', stores[0])).toEqual([]);
});

it('marks a card as valid if a store accepts it now, although it was saved as invalid', () => {
  expect(match(saved({ invalid: true }))).toMatchObject([{ invalid: false }]);
});

it.each<[string, SavedCard, object]>([
  ['of a merchant account that no store uses any more', saved({}, 'old'), {}],
  ['of a gateway for administrators', saved({ paymentGateway: 'alpha' }, 'x'), {}],
  ['of a gateway that can’t save cards', saved({ paymentGateway: 'viva' }, 'v'), {}],
])('marks a card %s as invalid', (_, card, customer) => {
  expect(match(card, customer)).toMatchObject([{ invalid: true }]);
});

it('returns which customers see the page of saved cards', () => {
  expect(cardPageVisibility(cardGateways(stores, { admin: true }), { admin: true })).toEqual({
    everybody: true,
    admins: true,
    selectedCustomers: false,
  });
  const cashOnly = cardGateways([{ store_id: 'd', paymentGateways: { cash: { active: true } } }], null);
  expect(cardPageVisibility(cashOnly, null)).toEqual({ everybody: false, admins: false, selectedCustomers: false });
});

const shop = (store_id: string, paymentGateways: Store['paymentGateways'] = {}): Store => ({
  store_id,
  paymentGateways,
});
const viva = { active: true, tokenization: true, publicKey: 'v' };

it.each<[string, Store[], stores: string, gateways: string]>([
  ['one store', [shop('a', { eurobank: bank('1'), alpha: bank('2') })], '', 'eurobank a, alpha a'],
  [
    'the same account in all stores',
    [shop('a', { eurobank: bank('1') }), shop('b', { eurobank: bank('1') })],
    '',
    'eurobank a',
  ],
  ['only one store that saves cards', [shop('a'), shop('b', { eurobank: bank('1') })], '', 'eurobank b'],
  [
    'different accounts',
    [shop('a', { eurobank: bank('1') }), shop('b', { eurobank: bank('2') })],
    'a b',
    'eurobank a, eurobank b',
  ],
  [
    'a gateway that can’t save cards in spite of its configuration',
    [shop('a', { eurobank: bank('1'), viva }), shop('b', { eurobank: bank('1') })],
    '',
    'eurobank a',
  ],
  [
    'an account that is disabled in the first store',
    [shop('a', { eurobank: bank('1', { disable_payment_gateway: true }) }), shop('b', { eurobank: bank('1') })],
    '',
    'eurobank b',
  ],
])(
  'returns the stores and payment gateways that customers can choose when they save a card: %s',
  (_, group, expectedStores, gateways) => {
    const offers = cardGateways(group, null);
    expect(storeIdsForNewCard(offers).join(' ')).toBe(expectedStores);
    expect(
      accountsForNewCard(offers)
        .map(({ id, store_id }) => `${id} ${store_id}`)
        .join(', '),
    ).toBe(gateways);
  },
);
