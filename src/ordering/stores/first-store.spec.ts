import type { Store } from '../../core/records/store';
import { visibleStores } from './first-store';

const stores = [
  { store_id: 'harbour' },
  { store_id: 'station', storeDeactivated: true },
  { store_id: 'airport', storeDeactivated: true, single_store_subdomain: 'airport.pondic.example' },
] as Store[];

it.each([
  ['pondic.example', ['harbour']],
  ['airport.pondic.example', ['airport']],
  [null, ['harbour']],
])('returns the stores that customers see on the host %s: %j', (host, ids) => {
  expect(visibleStores(stores, host).map(store => store.store_id)).toEqual(ids);
});
