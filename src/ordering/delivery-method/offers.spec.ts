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

describe('onlyMethod', () => {
  it.each([
    ['returns delivery if nothing else is offered', [delivers], 'delivery'],
    ['returns delivery if nothing is offered at all', [cars], 'delivery'],
    ['returns take-away if nothing else is offered', [handsOver], 'take-away'],
    ['returns dine-in if nothing else is offered', [tables], 'dine-in'],
    ['returns null if there are several order types', [delivers, handsOver], null],
    ['returns null if there are several order types', [delivers, tables], null],
    ['returns null if there are several order types', [handsOver, tables], null],
    ['returns null if take-away is also offered by car', [handsOver, cars], null],
  ] as [string, Store[], string | null][])('finds the only order type: %s', (_, stores, mode) => {
    expect(onlyMethod(offersOf(stores))).toBe(mode);
  });

  it('returns null if the group explains why it does not deliver', () => {
    const group = { group: 'pondic', design_settings: { infoShowDeliveryButton: true } };
    expect(onlyMethod(offersOf([tables], group))).toBeNull();
    expect(offersOf([delivers], group).deliveryInfo).toBe(false);
    expect(offersOf(null, group).deliveryInfo, 'before the stores have loaded').toBe(false);
  });
});

it('offers no delivery for stores without delivery areas if `withAreas` is set', () => {
  const withAreas = { ...delivers, deliveryAreas: [{ timestamp: 1 }] };
  const delivery = (stores: Store[]) => offersOf(stores, null, { withAreas: true }).delivery;
  expect([delivery([delivers]), delivery([withAreas])]).toEqual([false, true]);
});
