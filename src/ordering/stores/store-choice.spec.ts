import type { Store } from '../../core/records/store';
import { type StoreChoiceOptions, findStores, storesFor } from './store-choice';

const grill: Store = { store_id: 'grill', store_name: 'Σχάρα' };
const cafe: Store = {
  store_id: 'cafe',
  store_name: 'Καφέ Παγκράτι',
  store_name_langs: { el: 'Καφέ', en: 'Coffee House' },
  address: '3 Platanou Square',
  carTakeawayActive: true,
};
const market: Store = { store_id: 'market', store_name: 'Αγορά', carTakeawayActive: true, disableOrderPickup: true };
const all = [grill, cafe, market];
const ids = (stores: Store[]) => stores.map(store => store.store_id);

it.each([
  ['all stores', {}, ['grill', 'cafe', 'market']],
  ['stores that offer take-away', { takeawayMode: 'take-away' }, ['grill', 'cafe']],
  ['stores that bring take-away orders to the car', { takeawayMode: 'car-take-away' }, ['cafe']],
  ['stores that deliver to the chosen address', { onlyValidStores: true }, ['grill', 'market']],
  ['only the given stores', { storesForSelection: [market] }, ['market']],
] as [string, StoreChoiceOptions, string[]][])(
  'returns the stores from which the customer can choose: %s',
  (_, options, offered) => {
    expect(ids(storesFor(options, all, [{ store_id: 'market' }, { store_id: 'grill' }]))).toEqual(offered);
  },
);

it.each([
  ['', ['grill', 'cafe', 'market']],
  ['καφε', ['cafe']],
  ['ΚΑΦΈ', ['cafe']],
  ['coffee house ', ['cafe']],
  ['platanou', ['cafe']],
  ['pizza', []],
])('for the search term "%s", finds the stores %j', (term, expected) => {
  expect(ids(findStores(all, term, 'en'))).toEqual(expected);
});
