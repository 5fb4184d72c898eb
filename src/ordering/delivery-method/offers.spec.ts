import type { Store } from '../../core/records/store';
import { offersOf, onlyOrderType } from './offers';

const store = (rules: Partial<Store>): Store => ({
  store_id: 'harbour',
  disableOrderDelivery: true,
  disableOrderPickup: true,
  ...rules,
});
const deliveryStore = store({ disableOrderDelivery: false });
const takeawayStore = store({ disableOrderPickup: false });
const carStore = store({ disableOrderPickup: false, carTakeawayActive: true });
const dineInStore = store({ dinein: true });
const groupWithDeliveryInfo = { group: 'pondic', design_settings: { infoShowDeliveryButton: true } };

describe('onlyOrderType', () => {
  it.each([
    ['delivery', [deliveryStore], 'delivery'],
    ['delivery if nothing is offered at all', [store({})], 'delivery'],
    ['take-away', [takeawayStore], 'take-away'],
    [
      'take-away if the store with car take-away has disabled take-away',
      [takeawayStore, store({ carTakeawayActive: true })],
      'take-away',
    ],
    ['dine-in', [dineInStore], 'dine-in'],
    ['null for delivery and take-away', [deliveryStore, takeawayStore], null],
    ['null for delivery and dine-in', [deliveryStore, dineInStore], null],
    ['null for take-away and dine-in', [takeawayStore, dineInStore], null],
    ['null for take-away and car take-away', [takeawayStore, carStore], null],
  ] as [string, Store[], string | null][])(
    'returns the only order type on offer, or null if the customer has a choice: %s',
    (_, stores, mode) => {
      expect(onlyOrderType(offersOf(stores))).toBe(mode);
    },
  );

  it('returns null if the customer can choose between the only order type and information about delivery', () => {
    expect(onlyOrderType(offersOf([dineInStore], groupWithDeliveryInfo))).toBeNull();
  });
});

it('offers information about delivery only if the stores have loaded and none of them delivers', () => {
  const infos = [[dineInStore], [deliveryStore], null].map(
    stores => offersOf(stores, groupWithDeliveryInfo).deliveryInfo,
  );
  expect(infos).toEqual([true, false, false]);
});

it.each<[Partial<Store>, boolean]>([
  [{}, false],
  [{ deliveryAreas: [{ timestamp: 1 }] }, true],
  [{ deliveryAreas: [], boundaryCoordinates1: '37.1,23.1,37.2,23.2,37.3,23.1' }, true],
])('offers delivery only for stores with delivery areas if `withAreas` is set: %j', (areas, delivers) => {
  expect(offersOf([{ ...deliveryStore, ...areas }], null, { withAreas: true }).delivery).toBe(delivers);
});
