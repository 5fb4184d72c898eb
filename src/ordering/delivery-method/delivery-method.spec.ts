import { TestBed } from '@angular/core/testing';
import { provideStore } from '@ngrx/store';
import type { SavedDeliveryMethod } from '../../core/data/local-storage';
import type { Address } from '../../core/records/address';
import type { PreorderDate } from '../../core/records/delivery';
import type { Store } from '../../core/records/store';
import { useSettings } from '../../core/settings';
import { reducers } from '../../core/store/root';
import { injectState } from '../../core/store/state';
import { DeliveryMethod } from './delivery-method';

const home = { address_id: 'home' } as Address;
const table = { table_id: '7' };
const slot: PreorderDate = { date: '05-01-2026', hour: '13:30', selectedMethod: 'takeaway' };
const chosen = {
  delivery: { orderPickup: false, dineIn: false, selectedAddress: home },
  takeaway: { orderPickup: true, dineIn: false },
  car: { orderPickup: true, dineIn: false, carTakeAwayPlateNumber: 'ABC 123', carTakeAwayComments: 'red' },
  dineIn: { orderPickup: false, dineIn: true, selectedDineInTable: table, dineInOrderStartTimestamp: '5' },
} satisfies Record<string, SavedDeliveryMethod>;
const everything: Store = { store_id: 'harbour', dinein: true, carTakeawayActive: true, preorderActive: true };
const none = { orderPickup: null, dineIn: null };

describe('DeliveryMethod', () => {
  let method: DeliveryMethod;
  let state: ReturnType<typeof injectState>;
  const now = () => state.now(({ deliveryMethodAddress }) => deliveryMethodAddress);
  const saved = () => JSON.parse(localStorage.getItem('deliveryMethodAddress') ?? 'null');

  beforeEach(() => {
    localStorage.clear();
    useSettings({});
    TestBed.configureTestingModule({ providers: [provideStore(reducers)] });
    method = TestBed.inject(DeliveryMethod);
    state = TestBed.runInInjectionContext(injectState);
  });
  afterEach(() => vi.restoreAllMocks());

  describe('restore', () => {
    const restore = (value: unknown, store: Partial<Store>) => {
      localStorage.setItem('deliveryMethodAddress', typeof value === 'string' ? value : JSON.stringify(value));
      method.restore({ ...everything, ...store });
    };

    it.each([
      ['take-away', chosen.takeaway, {}, { orderPickup: true, dineIn: false, carTakeAwayPlateNumber: null }],
      ['no take-away if the store does not offer it', chosen.takeaway, { disableOrderPickup: true }, none],
      ['car take-away', chosen.car, {}, chosen.car],
      [
        'car take-away as take-away if the store does not serve cars',
        chosen.car,
        { carTakeawayActive: false },
        chosen.takeaway,
      ],
      ['a table', chosen.dineIn, {}, chosen.dineIn],
      [
        'no table if the store has no dine-in',
        chosen.dineIn,
        { dinein: false },
        { ...none, selectedDineInTable: null },
      ],
      [
        'an address that the server has to check again',
        chosen.delivery,
        {},
        { ...chosen.delivery, selectedAddress: null, checkSelectedAddress: home },
      ],
      [
        'no address if the store does not deliver',
        chosen.delivery,
        { disableOrderDelivery: true },
        { ...none, checkSelectedAddress: null },
      ],
      [
        'take-away without the saved address',
        { ...chosen.takeaway, selectedAddress: home },
        {},
        { checkSelectedAddress: null },
      ],
      ['a preorder slot', { ...chosen.takeaway, selectedPreorderDate: slot }, {}, { selectedPreorderDate: slot }],
      [
        'no preorder slot if the store takes no preorders',
        { ...chosen.takeaway, selectedPreorderDate: slot },
        { preorderActive: false },
        { ...chosen.takeaway, selectedPreorderDate: null },
      ],
      [
        'only the preorder slot if the store does not deliver',
        { ...chosen.delivery, selectedPreorderDate: slot },
        { disableOrderDelivery: true },
        { ...none, selectedPreorderDate: slot },
      ],
      [
        'a preorder slot without an order type',
        { ...none, selectedPreorderDate: slot },
        {},
        { ...none, selectedPreorderDate: slot },
      ],
      ['nothing from an incomplete choice', { orderPickup: true }, {}, none],
      ['nothing from damaged JSON', '{"orderPickup":tr', {}, none],
      ['nothing from a value of another type', '[1]', {}, none],
    ] as const)('restores %s', (_, value, store, expected) => {
      restore(value, store);
      expect(now()).toMatchObject(expected);
    });

    it('keeps a saved order type that this store does not offer, and restores it at a store that does', () => {
      restore(chosen.car, { disableOrderPickup: true });
      method.restore(everything);
      expect(now()).toMatchObject(chosen.car);
    });

    it('removes a saved table at a store without dine-in', () => {
      restore({ ...chosen.dineIn, selectedPreorderDate: slot }, { dinein: false });
      expect(saved()).toEqual(none);
    });

    it('removes the preorder slot of a dine-in order', () => {
      restore({ ...chosen.dineIn, selectedPreorderDate: slot }, {});
      expect(now().selectedPreorderDate).toBeNull();
      expect(saved()).toEqual({ ...chosen.dineIn, selectedPreorderDate: null });
    });
  });

  it('clears the details of the former order type when another one is chosen', () => {
    method.chooseTakeaway({ plate: 'ABC 123', comments: 'red' });
    expect(saved()).toMatchObject(chosen.car);
    method.chooseDineIn(table);
    method.change({ dineInOrderStartTimestamp: '5' });
    expect(now()).toMatchObject({ ...chosen.dineIn, carTakeAwayPlateNumber: null, carTakeAwayComments: null });
    method.chooseDelivery(home, [everything]);
    const delivery = { ...chosen.delivery, selectedDineInTable: null, dineInOrderStartTimestamp: null };
    expect(now()).toMatchObject({ ...delivery, validStores: [everything] });
    expect(saved()).toMatchObject(delivery);
    method.clear();
    expect(now()).toMatchObject({ ...none, selectedAddress: null, validStores: null });
    expect(saved()).toMatchObject({ ...none, selectedAddress: null });
  });

  describe('after a change of store', () => {
    const station: Store = { ...everything, store_id: 'station' };
    const [atHome, atTable] = [
      () => method.chooseDelivery(home, [everything]),
      () => method.chooseDineIn({ ...table, store_id: everything.store_id }),
    ];

    it.each([
      ['an address that the new store does not serve', atHome, 'address'],
      ['the selected table', atTable, 'table'],
    ] as const)('restores %s only when the customer returns to the former store', (_, choose, lost) => {
      choose();
      expect(method.restore(station)).toBe(lost);
      expect(now()).toMatchObject({ ...none, selectedAddress: null, selectedDineInTable: null, validStores: null });
      expect(method.restore(everything)).toBeUndefined();
      // The server has to check the address again.
      const back = lost === 'table' ? { dineIn: true, selectedDineInTable: table } : { checkSelectedAddress: home };
      expect(now()).toMatchObject(back);
    });

    it('keeps an address that the new store serves, too', () => {
      method.chooseDelivery(home, [everything, station]);
      expect(method.restore(station)).toBeUndefined();
      expect(now()).toMatchObject({ ...chosen.delivery, checkSelectedAddress: null });
    });
  });

  it('saves a preorder slot without an order type, but saves nothing if there is no slot', () => {
    method.change({ selectedPreorderDate: null });
    expect(saved()).toBeNull();
    method.change({ selectedPreorderDate: slot });
    expect(saved()).toEqual({ ...none, selectedPreorderDate: slot });
  });

  it('assigns a table that was saved without its store to the last store', () => {
    localStorage.setItem('deliveryMethodAddress', JSON.stringify(chosen.dineIn));
    method.addMissingStore('harbour');
    method.restore({ ...everything, store_id: 'station' });
    expect(now()).toMatchObject({ ...none, selectedDineInTable: null });
    method.restore(everything);
    expect(now()).toMatchObject({ dineIn: true, selectedDineInTable: { ...table, store_id: 'harbour' } });
  });

  it('keeps the choice after a change of store if cookies are disabled', () => {
    vi.spyOn(navigator, 'cookieEnabled', 'get').mockReturnValue(false);
    method.chooseTakeaway();
    method.restore(everything);
    expect(now()).toMatchObject(chosen.takeaway);
    method.restore({ ...everything, disableOrderPickup: true });
    expect(now()).toMatchObject(none);
    method.autoSelectTakeaway();
    method.change({ selectedPreorderDate: slot });
    method.restore(everything);
    expect(now()).toMatchObject({ ...none, selectedPreorderDate: slot });
  });
});
