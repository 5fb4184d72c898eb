import { TestBed } from '@angular/core/testing';
import { provideStore } from '@ngrx/store';
import type { SavedDeliveryMethod } from '../../core/data/local-storage';
import type { Address } from '../../core/records/address';
import type { PreorderDate } from '../../core/records/delivery';
import type { Store } from '../../core/records/store';
import { reducers } from '../../core/store/root';
import { injectState } from '../../core/store/state';
import { DeliveryMethod } from './delivery-method';

const home = { address_id: 'home' } as Address;
const table = { table_id: '7' };
const slot: PreorderDate = { date: '05-01-2026', hour: '13:30', selectedMethod: 'takeaway' };
const choices = {
  delivery: { orderPickup: false, dineIn: false, selectedAddress: home },
  takeaway: { orderPickup: true, dineIn: false },
  car: { orderPickup: true, dineIn: false, carTakeAwayPlateNumber: 'ABC 123', carTakeAwayComments: 'red' },
  dineIn: { orderPickup: false, dineIn: true, selectedDineInTable: table, dineInOrderStartTimestamp: '5' },
} satisfies Record<string, SavedDeliveryMethod>;
const fullStore: Store = { store_id: 'harbour', dinein: true, carTakeawayActive: true, preorderActive: true };
const noOrderType = { orderPickup: null, dineIn: null };

describe('DeliveryMethod', () => {
  let deliveryMethod: DeliveryMethod;
  let state: ReturnType<typeof injectState>;
  const now = () => state.now(({ deliveryMethodAddress }) => deliveryMethodAddress);
  const saved = () => JSON.parse(localStorage.getItem('deliveryMethodAddress') ?? 'null');

  beforeEach(() => {
    TestBed.configureTestingModule({ providers: [provideStore(reducers)] });
    deliveryMethod = TestBed.inject(DeliveryMethod);
    state = TestBed.runInInjectionContext(injectState);
  });

  describe('restore', () => {
    const restore = (value: unknown, store: Partial<Store>) => {
      localStorage.setItem('deliveryMethodAddress', typeof value === 'string' ? value : JSON.stringify(value));
      deliveryMethod.restore({ ...fullStore, ...store });
    };

    it.each([
      ['take-away', choices.takeaway, {}, { orderPickup: true, dineIn: false, carTakeAwayPlateNumber: null }],
      ['no take-away if the store does not offer it', choices.takeaway, { disableOrderPickup: true }, noOrderType],
      ['car take-away', choices.car, {}, choices.car],
      [
        'car take-away as take-away if the store does not serve cars',
        choices.car,
        { carTakeawayActive: false },
        choices.takeaway,
      ],
      ['a table', choices.dineIn, {}, choices.dineIn],
      [
        'no table if the store has no dine-in',
        choices.dineIn,
        { dinein: false },
        { ...noOrderType, selectedDineInTable: null },
      ],
      [
        'an address that the server has to check again',
        choices.delivery,
        {},
        { ...choices.delivery, selectedAddress: null, checkSelectedAddress: home },
      ],
      [
        'no address if the store does not deliver',
        choices.delivery,
        { disableOrderDelivery: true },
        { ...noOrderType, checkSelectedAddress: null },
      ],
      [
        'take-away without the saved address',
        { ...choices.takeaway, selectedAddress: home },
        {},
        { checkSelectedAddress: null },
      ],
      ['a preorder slot', { ...choices.takeaway, selectedPreorderDate: slot }, {}, { selectedPreorderDate: slot }],
      [
        'no preorder slot if the store takes no preorders',
        { ...choices.takeaway, selectedPreorderDate: slot },
        { preorderActive: false },
        { ...choices.takeaway, selectedPreorderDate: null },
      ],
      [
        'only the preorder slot if the store does not deliver',
        { ...choices.delivery, selectedPreorderDate: slot },
        { disableOrderDelivery: true },
        { ...noOrderType, selectedPreorderDate: slot },
      ],
      [
        'a preorder slot without an order type',
        { ...noOrderType, selectedPreorderDate: slot },
        {},
        { ...noOrderType, selectedPreorderDate: slot },
      ],
      ['nothing if the saved choice is incomplete', { orderPickup: true }, {}, noOrderType],
      ['nothing if the saved JSON is damaged', '{"orderPickup":tr', {}, noOrderType],
      ['nothing if the saved value has another type', '[1]', {}, noOrderType],
    ] as const)('from localStorage, restores %s', (_, value, store, expected) => {
      restore(value, store);
      expect(now()).toMatchObject(expected);
    });

    it('restores the saved order type once the customer selects a store that offers it', () => {
      restore(choices.car, { disableOrderPickup: true });
      deliveryMethod.restore(fullStore);
      expect(now()).toMatchObject(choices.car);
    });

    it('removes the saved order type and table if the store has no dine-in', () => {
      restore({ ...choices.dineIn, selectedPreorderDate: slot }, { dinein: false });
      expect(saved()).toEqual(noOrderType);
    });

    it('removes the saved preorder slot if the saved order type is dine-in', () => {
      restore({ ...choices.dineIn, selectedPreorderDate: slot }, {});
      expect(now().selectedPreorderDate).toBeNull();
      expect(saved()).toEqual({ ...choices.dineIn, selectedPreorderDate: null });
    });
  });

  it('clears the details of the former order type when another one is chosen', () => {
    deliveryMethod.chooseTakeaway({ plate: 'ABC 123', comments: 'red' });
    expect(saved()).toMatchObject(choices.car);
    deliveryMethod.change({ selectedPreorderDate: slot });
    deliveryMethod.chooseDineIn(table);
    deliveryMethod.change({ dineInOrderStartTimestamp: '5' });
    const formerDetails = { carTakeAwayPlateNumber: null, carTakeAwayComments: null, selectedPreorderDate: null };
    expect(now()).toMatchObject({ ...choices.dineIn, ...formerDetails });
    deliveryMethod.chooseDelivery(home, [fullStore]);
    const delivery = { ...choices.delivery, selectedDineInTable: null, dineInOrderStartTimestamp: null };
    expect(now()).toMatchObject({ ...delivery, validStores: [fullStore] });
    expect(saved()).toMatchObject(delivery);
    deliveryMethod.clear();
    expect(now()).toMatchObject({ ...noOrderType, selectedAddress: null, validStores: null });
    expect(saved()).toMatchObject({ ...noOrderType, selectedAddress: null });
  });

  describe('after a change of store', () => {
    const station: Store = { ...fullStore, store_id: 'station' };
    const [atHome, atTable] = [
      () => deliveryMethod.chooseDelivery(home, [fullStore]),
      () => deliveryMethod.chooseDineIn({ ...table, store_id: fullStore.store_id }),
    ];

    it.each([
      ['an address that the new store does not serve', atHome, 'address'],
      ['the selected table', atTable, 'table'],
    ] as const)('clears %s, and restores it when the customer returns to the former store', (_, choose, lost) => {
      choose();
      expect(deliveryMethod.restore(station)).toBe(lost);
      expect(now()).toMatchObject({
        ...noOrderType,
        selectedAddress: null,
        selectedDineInTable: null,
        validStores: null,
      });
      expect(deliveryMethod.restore(fullStore)).toBeUndefined();
      // The address is in `checkSelectedAddress`, because the server has to check it again.
      const restoredChoice =
        lost === 'table' ? { dineIn: true, selectedDineInTable: table } : { checkSelectedAddress: home };
      expect(now()).toMatchObject(restoredChoice);
    });

    it('keeps the selected address if the new store delivers to it', () => {
      deliveryMethod.chooseDelivery(home, [fullStore, station]);
      expect(deliveryMethod.restore(station)).toBeUndefined();
      expect(now()).toMatchObject({ ...choices.delivery, checkSelectedAddress: null });
    });
  });

  it('does not write to localStorage if there is no preorder slot to clear', () => {
    deliveryMethod.change({ selectedPreorderDate: null });
    expect(saved()).toBeNull();
  });

  it('saves a preorder slot even if no order type is chosen', () => {
    deliveryMethod.change({ selectedPreorderDate: slot });
    expect(saved()).toEqual({ ...noOrderType, selectedPreorderDate: slot });
  });

  it('assigns a saved table without `store_id` to the store that was last used', () => {
    localStorage.setItem('deliveryMethodAddress', JSON.stringify(choices.dineIn));
    deliveryMethod.addStoreToSavedTable('harbour');
    deliveryMethod.restore({ ...fullStore, store_id: 'station' });
    expect(now()).toMatchObject({ ...noOrderType, selectedDineInTable: null });
    deliveryMethod.restore(fullStore);
    expect(now()).toMatchObject({ dineIn: true, selectedDineInTable: { ...table, store_id: 'harbour' } });
  });

  it('restores the order type from the state if localStorage is not available', () => {
    vi.spyOn(navigator, 'cookieEnabled', 'get').mockReturnValue(false);
    deliveryMethod.chooseTakeaway();
    deliveryMethod.restore(fullStore);
    expect(now()).toMatchObject(choices.takeaway);
    deliveryMethod.restore({ ...fullStore, disableOrderPickup: true });
    expect(now()).toMatchObject(noOrderType);
    deliveryMethod.autoSelectTakeaway();
    deliveryMethod.change({ selectedPreorderDate: slot });
    deliveryMethod.restore(fullStore);
    expect(now()).toMatchObject({ ...noOrderType, selectedPreorderDate: slot });
  });
});
