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
const carStore = store({ carTakeawayActive: true });
const dineInStore = store({ dinein: true });

describe('onlyOrderType', () => {
  it.each([
    ['returns delivery if nothing else is offered', [deliveryStore], 'delivery'],
    ['returns delivery if nothing is offered at all', [carStore], 'delivery'],
    ['returns take-away if nothing else is offered', [takeawayStore], 'take-away'],
    ['returns dine-in if nothing else is offered', [dineInStore], 'dine-in'],
    ['returns null for delivery and take-away', [deliveryStore, takeawayStore], null],
    ['returns null for delivery and dine-in', [deliveryStore, dineInStore], null],
    ['returns null for take-away and dine-in', [takeawayStore, dineInStore], null],
    ['returns null for take-away and car take-away', [takeawayStore, carStore], null],
  ] as [string, Store[], string | null][])('%s', (_, stores, mode) => {
    expect(onlyOrderType(offersOf(stores))).toBe(mode);
  });

  it('returns null if no store delivers, but the group still shows a delivery button that explains this', () => {
    const group = { group: 'pondic', design_settings: { infoShowDeliveryButton: true } };
    expect(onlyOrderType(offersOf([dineInStore], group))).toBeNull();
    expect(offersOf([deliveryStore], group).deliveryInfo).toBe(false);
    expect(offersOf(null, group).deliveryInfo, 'before the stores have loaded').toBe(false);
  });
});

it('offers no delivery for stores without delivery areas if `withAreas` is set', () => {
  const withAreas = { ...deliveryStore, deliveryAreas: [{ timestamp: 1 }] };
  const delivery = (stores: Store[]) => offersOf(stores, null, { withAreas: true }).delivery;
  expect([delivery([deliveryStore]), delivery([withAreas])]).toEqual([false, true]);
});
