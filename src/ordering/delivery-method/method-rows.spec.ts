import type { Store } from '../../core/records/store';
import type { AppState } from '../../core/store/root';
import { type MethodRow, methodRows } from './method-rows';

type Choice = Partial<AppState['deliveryMethodAddress']>;
const store: Store = {
  store_id: 'harbour',
  store_name: 'Harbour',
  address: 'Pier 1',
  mapCenterStoreLat: '37.9',
  mapCenterStoreLng: '23.7',
};
const rows = (choice: Choice, stores = 2, changes: Partial<Store> = {}) =>
  methodRows({ orderPickup: null, dineIn: null, ...choice } as AppState['deliveryMethodAddress'], {
    store: { ...store, ...changes },
    storeCount: stores,
    language: 'en',
    translate: key => key,
  });

const delivery = { orderPickup: false, dineIn: false };
const takeaway = { orderPickup: true, dineIn: false };
const home = {
  formatted_address: 'Elias 3',
  fixed_address_id: '7',
  fixed_address_name: 'Gate',
  userLat: 1,
  userLng: 2,
};

it.each([
  ['nothing until an order type is chosen', {}, []],
  [
    'the address of a delivery',
    { ...delivery, selectedAddress: home },
    [{ text: 'Elias 3', changeableDetail: 'address' }],
  ],
  [
    'a meeting point and one of two stores that deliver there',
    {
      ...delivery,
      selectedAddress: { ...home, fixed_address_type: 'meeting_point' },
      validStores: [{ store_id: 'harbour' }, { store_id: 'station' }],
    },
    [
      { name: 'Harbour', changeableDetail: 'delivering-store' },
      { name: 'delivery-spot Gate', text: 'Elias 3', latLng: { lat: 1, lng: 2 }, changeableDetail: 'address' },
    ],
  ],
  [
    'the store and the car of a take-away',
    { ...takeaway, carTakeAwayPlateNumber: 'ABC 123', carTakeAwayComments: 'red' },
    [
      { name: 'Harbour', text: 'Pier 1', latLng: undefined, changeableDetail: 'takeaway-store' },
      { name: 'delivery-method-address.car-plate-number: ABC 123', text: 'red', changeableDetail: 'car' },
    ],
  ],
  [
    'the store and the table of a dine-in order',
    { orderPickup: false, dineIn: true, selectedDineInTable: { table_id: '1', name: 'Roof' } },
    [{ name: 'Harbour', text: 'popups.dine-in-modal.table: Roof', changeableDetail: 'table' }],
  ],
] as [string, Choice, MethodRow[]][])(
  'shows the address, store, car or table below the chosen order type: %s',
  (_, choice, expected) => {
    expect(rows(choice)).toMatchObject(expected);
    expect(rows(choice)).toHaveLength(expected.length);
  },
);

it('for take-away from the only store of a group, shows a map button instead of a button to change the store', () => {
  expect(rows(takeaway, 1)).toMatchObject([{ latLng: { lat: 37.9, lng: 23.7 }, changeableDetail: undefined }]);
});

it('does not show the store of a take-away order if `doNotShowStoreNameOrderPickup` is set', () => {
  expect(rows(takeaway, 1, { doNotShowStoreNameOrderPickup: true })).toEqual([]);
});
