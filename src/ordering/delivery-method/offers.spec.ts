import type { Store } from '../../core/records/store';
import { offersOf, onlyMethod } from './offers';

const store = (rules: Partial<Store>): Store => ({
  store_id: 'harbour',
  disableOrderDelivery: true,
  disableOrderPickup: true,
  ...rules,
});
const delivers = store({ disableOrderDelivery: false });
const handsOver = store({ disableOrderPickup: false });
const cars = store({ carTakeawayActive: true });
const tables = store({ dinein: true });

describe('who begins an order', () => {
  it.each([
    ['goes to the addresses', [delivers], 'delivery'],
    ['goes there, too, where nothing is offered at all', [cars], 'delivery'],
    ['goes to the stores', [handsOver], 'take-away'],
    ['goes to the tables', [tables], 'dine-in'],
    ['chooses', [delivers, handsOver], null],
    ['chooses', [delivers, tables], null],
    ['chooses', [handsOver, tables], null],
    ['chooses whether to stay in the car', [handsOver, cars], null],
  ] as [string, Store[], string | null][])('%s', (_, stores, mode) => {
    expect(onlyMethod(offersOf(stores))).toBe(mode);
  });

  it('may read why nothing is delivered', () => {
    const group = { group: 'pondic', design_settings: { infoShowDeliveryButton: true } };
    expect(onlyMethod(offersOf([tables], group))).toBeNull();
    expect(offersOf([delivers], group).deliveryInfo).toBe(false);
    expect(offersOf(null, group).deliveryInfo, 'while nobody knows').toBe(false);
  });
});

it('delivers nowhere without areas, where they are asked for', () => {
  const withAreas = { ...delivers, deliveryAreas: [{ timestamp: 1 }] };
  const delivery = (stores: Store[]) => offersOf(stores, null, { withAreas: true }).delivery;
  expect([delivery([delivers]), delivery([withAreas])]).toEqual([false, true]);
});
