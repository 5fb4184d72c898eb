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

describe('the delivery method', () => {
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

  describe('of an earlier visit', () => {
    const restore = (value: unknown, store: Partial<Store>) => {
      localStorage.setItem('deliveryMethodAddress', typeof value === 'string' ? value : JSON.stringify(value));
      method.restore({ ...everything, ...store });
    };

    it.each([
      ['take-away', chosen.takeaway, {}, { orderPickup: true, dineIn: false, carTakeAwayPlateNumber: null }],
      ['take-away, which the store lacks', chosen.takeaway, { disableOrderPickup: true }, none],
      ['car take-away', chosen.car, {}, chosen.car],
      ['car take-away without a place for cars', chosen.car, { carTakeawayActive: false }, chosen.takeaway],
      ['a table', chosen.dineIn, {}, chosen.dineIn],
      ['a table, which the store lacks', chosen.dineIn, { dinein: false }, { ...none, selectedDineInTable: null }],
      ['an address', chosen.delivery, {}, { ...chosen.delivery, selectedAddress: null, checkSelectedAddress: home }],
      [
        'an address without delivery',
        chosen.delivery,
        { disableOrderDelivery: true },
        { ...none, checkSelectedAddress: null },
      ],
      [
        'an address behind a take-away',
        { ...chosen.takeaway, selectedAddress: home },
        {},
        { checkSelectedAddress: null },
      ],
      ['a slot', { ...chosen.takeaway, selectedPreorderDate: slot }, {}, { selectedPreorderDate: slot }],
      [
        'a slot, which the store lacks',
        { ...chosen.takeaway, selectedPreorderDate: slot },
        { preorderActive: false },
        { ...chosen.takeaway, selectedPreorderDate: null },
      ],
      [
        'the slot of a delivery, which the store lacks',
        { ...chosen.delivery, selectedPreorderDate: slot },
        { disableOrderDelivery: true },
        { ...none, selectedPreorderDate: slot },
      ],
      [
        'a slot chosen before the method',
        { ...none, selectedPreorderDate: slot },
        {},
        { ...none, selectedPreorderDate: slot },
      ],
      ['half a choice', { orderPickup: true }, {}, none],
      ['a damaged record', '{"orderPickup":tr', {}, none],
      ['a foreign value', '[1]', {}, none],
    ] as const)('takes up %s', (_, value, store, expected) => {
      restore(value, store);
      expect(now()).toMatchObject(expected);
    });

    it('waits on the device for a store that offers it', () => {
      restore(chosen.car, { disableOrderPickup: true });
      method.restore(everything);
      expect(now()).toMatchObject(chosen.car);
    });

    it('gives up a table for good where nobody dines in', () => {
      restore({ ...chosen.dineIn, selectedPreorderDate: slot }, { dinein: false });
      expect(saved()).toEqual(none);
    });

    it('never preorders a table', () => {
      restore({ ...chosen.dineIn, selectedPreorderDate: slot }, {});
      expect(now().selectedPreorderDate).toBeNull();
      expect(saved()).toEqual({ ...chosen.dineIn, selectedPreorderDate: null });
    });
  });

  it('leaves nothing of the former choice', () => {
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

  describe('at another store', () => {
    const station: Store = { ...everything, store_id: 'station' };
    const [atHome, atTable] = [
      () => method.chooseDelivery(home, [everything]),
      () => method.chooseDineIn({ ...table, store_id: everything.store_id }),
    ];

    it.each([
      ['an address that it does not serve', atHome, 'address'],
      ['a table that stands elsewhere', atTable, 'table'],
    ] as const)('loses %s until the customer comes back', (_, choose, lost) => {
      choose();
      expect(method.restore(station)).toBe(lost);
      expect(now()).toMatchObject({ ...none, selectedAddress: null, selectedDineInTable: null, validStores: null });
      expect(method.restore(everything)).toBeUndefined();
      // The server has to check the address again.
      const back = lost === 'table' ? { dineIn: true, selectedDineInTable: table } : { checkSelectedAddress: home };
      expect(now()).toMatchObject(back);
    });

    it('keeps an address that it serves, too', () => {
      method.chooseDelivery(home, [everything, station]);
      expect(method.restore(station)).toBeUndefined();
      expect(now()).toMatchObject({ ...chosen.delivery, checkSelectedAddress: null });
    });
  });

  it('saves a slot chosen before the method, but creates no record for none', () => {
    method.change({ selectedPreorderDate: null });
    expect(saved()).toBeNull();
    method.change({ selectedPreorderDate: slot });
    expect(saved()).toEqual({ ...none, selectedPreorderDate: slot });
  });

  it('leaves a table of which a former version forgot the store to the store that was open then', () => {
    localStorage.setItem('deliveryMethodAddress', JSON.stringify(chosen.dineIn));
    method.addMissingStore('harbour');
    method.restore({ ...everything, store_id: 'station' });
    expect(now()).toMatchObject({ ...none, selectedDineInTable: null });
    method.restore(everything);
    expect(now()).toMatchObject({ dineIn: true, selectedDineInTable: { ...table, store_id: 'harbour' } });
  });

  it('survives a change of store without cookies', () => {
    vi.spyOn(navigator, 'cookieEnabled', 'get').mockReturnValue(false);
    method.chooseTakeaway();
    method.restore(everything);
    expect(now()).toMatchObject(chosen.takeaway);
    method.restore({ ...everything, disableOrderPickup: true });
    expect(now()).toMatchObject(none);
    method.useTakeaway();
    method.change({ selectedPreorderDate: slot });
    method.restore(everything);
    expect(now()).toMatchObject({ ...none, selectedPreorderDate: slot });
  });
});
