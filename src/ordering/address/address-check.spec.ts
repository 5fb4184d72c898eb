import { TestBed } from '@angular/core/testing';
import { Router } from '@angular/router';
import { provideStore } from '@ngrx/store';
import { provideTranslateService } from '@ngx-translate/core';
import { delay } from 'es-toolkit';
import { DataStorageService } from '../../core/data/data-storage';
import type { Address } from '../../core/records/address';
import type { AddressCheckResponse } from '../../core/records/delivery';
import type { GroupApp } from '../../core/records/group';
import type { CartProduct } from '../../core/records/product';
import { SetCurrentStoreId, SetGroupApp, SetStores } from '../../core/store/app';
import {
  ClearQvToken,
  ClearUser,
  type LoginState,
  SetLoginState,
  SetMigrationCustomerID,
  SetQvToken,
  SetUser,
} from '../../core/store/auth';
import { SetCartProducts } from '../../core/store/cart';
import { reducers } from '../../core/store/root';
import { forgetCustomer } from '../../core/store/sign-out';
import { injectState } from '../../core/store/state';
import { Channel } from '../../customer/channel/channel';
import { CustomerRecord } from '../../customer/record/customer-record';
import { leaveOpen, answerDialogs } from '../../test-dialogs';
import { DeliveryMethod } from '../delivery-method/delivery-method';
import { selectStorePopup } from '../popups';
import { StoreSwitch } from '../stores/store-switch';
import { AddressService } from './address-check';
import { CustomerAddress } from './customer-address';

const address = (address_id: string): Address => ({ address_id, userLat: 37.9, userLng: 23.7 });
const [home, work] = ['home', 'work'].map(address);
const servedBy = (...ids: string[]): AddressCheckResponse => ({
  success: true,
  validStores: ids.map(store_id => ({ store_id })),
  deliveryAreas: ids.map(timestamp => ({ timestamp })),
});

describe('AddressService', () => {
  let state: ReturnType<typeof injectState>;
  let service: AddressService;
  let responses: (AddressCheckResponse | Error | Promise<AddressCheckResponse>)[];
  let requestedIds: unknown[];
  let dialogs: ReturnType<typeof answerDialogs>;
  const now = () => state.now(all => all);
  const choice = () => now().deliveryMethodAddress;

  beforeEach(() => {
    [responses, requestedIds, dialogs] = [[], [], answerDialogs()];
    const data: Partial<DataStorageService> = {
      checkAddress: async ({ address_id }) => {
        requestedIds.push(address_id);
        const response = await responses.shift();
        if (!response || response instanceof Error) throw response;
        return response as AddressCheckResponse & { success: true };
      },
    };
    TestBed.configureTestingModule({
      providers: [
        provideStore(reducers),
        provideTranslateService(),
        { provide: DataStorageService, useValue: data },
        { provide: Router, useValue: { url: '/cart' } },
        dialogs.providers,
      ],
    });
    state = TestBed.runInInjectionContext(injectState);
    service = TestBed.inject(AddressService);
    service.startListening();
    state.dispatch(
      new SetGroupApp({ group: 'pondic' } as GroupApp),
      new SetStores(['harbour', 'station', 'park'].map(store_id => ({ store_id }))),
      new SetCurrentStoreId('harbour'),
      new SetLoginState('no_login'),
    );
  });

  const yes = { role: 'confirm' };
  const no = { role: 'cancel' };
  const chooseStore = (store_id: string) => ({ data: store_id });
  const fullCart = [{ cart_id: '1', store_id: 'harbour' }] as CartProduct[];
  const harbour = { store_id: 'harbour' };

  interface AddressChange {
    storeIds: string[];
    cart?: CartProduct[];
    dialogResults?: object[];
    selected: string | null;
    store?: string;
  }

  it.each<[string, AddressChange]>([
    ['the current store', { storeIds: ['harbour'], cart: fullCart, selected: 'work' }],
    ['the only store that delivers there', { storeIds: ['station'], selected: 'work', store: 'station' }],
    [
      'the only store that delivers there, if the customer gives up the cart',
      { storeIds: ['station'], cart: fullCart, dialogResults: [yes], selected: 'work', store: 'station' },
    ],
    [
      'none if the customer keeps the cart, so the former address stays',
      { storeIds: ['station'], cart: fullCart, dialogResults: [no], selected: 'home' },
    ],
    [
      'the store that the customer chooses',
      { storeIds: ['station', 'park'], dialogResults: [chooseStore('park')], selected: 'work', store: 'park' },
    ],
    [
      'none if the customer chooses a store, but keeps the cart, so the former address stays',
      { storeIds: ['station', 'park'], cart: fullCart, dialogResults: [chooseStore('park'), no], selected: 'home' },
    ],
    [
      'none if the customer chooses none of several stores, so no address is selected',
      { storeIds: ['station', 'park'], dialogResults: [{}], selected: null },
    ],
    [
      'none if no store delivers there, so no address is selected',
      { storeIds: [], dialogResults: [{}], selected: null },
    ],
  ])(
    'selects a new address only together with a store that delivers there: %s',
    async (_, { storeIds, cart = null, dialogResults = [], selected, store = 'harbour' }) => {
      TestBed.inject(DeliveryMethod).chooseDelivery(home, [harbour]);
      state.dispatch(new SetCartProducts(cart));
      dialogs.replies = dialogResults;
      responses = [servedBy(...storeIds)];
      expect(await service.selectAddress(work)).toBe(selected === 'work');

      expect(choice().selectedAddress?.address_id ?? null).toBe(selected);
      expect(now().currentStore.currentStoreId).toBe(store);
      expect(now().cart.products).toBe(store === 'harbour' ? cart : null);
      expect(choice()).toMatchObject({ selectedAddressLoading: false, orderPickup: selected ? false : null });
      expect(
        JSON.parse(localStorage.getItem('deliveryMethodAddress') ?? '{}').selectedAddress?.address_id ?? null,
      ).toBe(selected);
      // The former address must also keep its stores, because the delivery cost depends on them.
      if (selected === 'home') expect(choice().validStores).toEqual([harbour]);
      // Polls, because the first popup loads its code when it opens.
      await expect.poll(() => dialogs.replies, { message: 'all expected dialogs have opened' }).toEqual([]);
    },
  );

  it('keeps the former address if the popup to choose a store for the new address fails to load', async () => {
    vi.spyOn(selectStorePopup, 'load').mockRejectedValueOnce(new Error('offline'));
    TestBed.inject(DeliveryMethod).chooseDelivery(home, [harbour]);
    responses = [servedBy('station', 'park')];
    expect(await service.selectAddress(work)).toBe(false);
    expect(choice()).toMatchObject({ selectedAddress: home, selectedAddressLoading: false });
    expect(localStorage['deliveryMethodAddress']).toContain('home');
  });

  /** Actions that end the check of an address, even if they repeat the former choice. */
  const endingActions: [string, () => unknown][] = [
    ['take-away again', () => TestBed.inject(DeliveryMethod).chooseTakeaway()],
    ['car take-away', () => TestBed.inject(DeliveryMethod).chooseTakeaway({ plate: 'ABC 123' })],
    ['a table', () => TestBed.inject(DeliveryMethod).chooseDineIn({ table_id: '1' })],
    ['the same store', () => TestBed.inject(StoreSwitch).change('harbour')],
    ['another store', () => TestBed.inject(StoreSwitch).change('park')],
    ['to clear the order type', () => TestBed.inject(DeliveryMethod).clear()],
    ['to sign out', () => state.dispatch(new ClearUser(), new ClearQvToken())],
  ];

  it.each(endingActions)('ends the check of an address immediately when the customer chooses %s', async (_, choose) => {
    let respond!: (response: AddressCheckResponse) => void;
    TestBed.inject(DeliveryMethod).chooseTakeaway();
    state.dispatch(new SetQvToken('token'), new SetUser({ customer_id: '1', mobile: '1', addresses: [work] }));
    responses = [new Promise(resolve => (respond = resolve))];
    const accepted = service.selectAddress(work);
    await expect.poll(() => requestedIds).toEqual(['work']);
    expect(choice().selectedAddressLoading).toBe(true);
    await choose();
    expect(await accepted, 'before the response').toBe(false);
    const chosen = now();
    expect(chosen.deliveryMethodAddress).toMatchObject({ selectedAddress: null, selectedAddressLoading: false });
    respond(servedBy('station'));
    await delay(0);
    expect(now()).toEqual(chosen);
    expect(dialogs.shown).toEqual([]);
  });

  it.each(endingActions)(
    'closes the question about a change of store when the customer chooses %s',
    async (_, choose) => {
      TestBed.inject(DeliveryMethod).chooseTakeaway();
      state.dispatch(new SetCartProducts(fullCart));
      dialogs.replies = [leaveOpen];
      responses = [servedBy('station')];
      const accepted = service.selectAddress(work);
      await expect.poll(() => dialogs.shown).toHaveLength(1);
      // Empties the cart, so that `choose()` doesn't open another question.
      state.dispatch(new SetCartProducts(null));
      await choose();
      expect(await accepted).toBe(false);
      await expect.poll(() => dialogs.closed).toBe(1);
      expect(choice().selectedAddress).toBeNull();
      expect(now().currentStore.currentStoreId).not.toBe('station');
    },
  );

  it('if the customer changes the address during a check, returns the result for the new address to both callers', async () => {
    let respond!: (response: AddressCheckResponse) => void;
    responses = [new Promise(resolve => (respond = resolve)), servedBy('harbour')];
    const first = service.selectAddress(work);
    await expect.poll(() => requestedIds).toEqual(['work']);
    expect(await service.selectAddress(home)).toBe(true);
    respond(servedBy('station'));
    expect(await first).toBe(true);
    expect(choice().selectedAddress?.address_id).toBe('home');
    expect(now().currentStore.currentStoreId).toBe('harbour');
  });

  it('checks an address only after the login state is known', async () => {
    state.dispatch(new SetLoginState('login_loading'));
    responses = [servedBy('harbour')];
    const accepted = service.selectAddress(work);
    await delay(0);
    expect(requestedIds).toEqual([]);
    state.dispatch(new SetLoginState('login_completed'));
    expect(await accepted).toBe(true);
  });

  const customer = { customer_id: '1', mobile: '1' };
  const updatedAddress = { address_id: 'work', comments: 'Ring', radius_distance_by_store_id: { harbour: 2 } };

  it('updates the selected address with the values that the server returns, except `null`', async () => {
    const updated_customer = { ...customer, addresses: [{ ...work, floor: '3' }] };
    state.dispatch(new SetQvToken('token'), new SetUser({ ...customer, addresses: [] }));
    const unknownPosition = { userLat: null, userLng: null } as object;
    const updated_address = { ...updatedAddress, ...unknownPosition };
    responses = [{ ...servedBy('harbour'), updated_customer, updated_address }];
    await service.selectAddress(work);
    expect(choice().selectedAddress).toEqual({ ...work, floor: '3', ...updatedAddress });
  });

  it.each<[string, LoginState]>([
    ['a guest who signs in during the check', 'no_login'],
    ['a customer whose record loads during the check', 'login_completed'],
  ])('saves a new address for %s', async (_, login) => {
    let respond!: (response: AddressCheckResponse) => void;
    const save = vi.spyOn(TestBed.inject(CustomerRecord), 'save').mockResolvedValue(false);
    state.dispatch(new SetLoginState(login));
    TestBed.inject(CustomerAddress).startListening();
    responses = [new Promise(resolve => (respond = resolve))];
    void service.selectNewAddress(work);
    const accepted = service.runningSelection();
    await expect.poll(() => requestedIds).toEqual(['work']);
    state.dispatch(new SetUser({ ...customer, addresses: [home] }));
    respond(servedBy('harbour'));
    expect(await accepted).toBe(true);
    await delay(0);
    expect(save).toHaveBeenCalledOnce();
    const change = save.mock.calls[0][0];
    expect(change({ ...customer, addresses: [home] })).toEqual({ addresses: [home, expect.objectContaining(work)] });
    expect(change({ ...customer, addresses: [work] }), 'already added by another window').toEqual({});
  });

  it('saves a new address once the record of the customer has loaded', async () => {
    const save = vi.spyOn(TestBed.inject(CustomerRecord), 'save').mockResolvedValue(true);
    state.dispatch(new SetLoginState('login_loading'));
    responses = [servedBy('harbour')];
    const isSaved = service.selectNewAddress(work);
    await delay(0);
    state.dispatch(new SetUser({ ...customer, addresses: [] }));
    expect(await isSaved).toBe(true);
    expect(save).toHaveBeenCalledOnce();
  });

  it('does not save an address again that was deleted on another device', async () => {
    const save = vi.spyOn(TestBed.inject(CustomerRecord), 'save').mockResolvedValue(false);
    state.dispatch(new SetLoginState('login_completed'));
    TestBed.inject(CustomerAddress).startListening();
    TestBed.inject(DeliveryMethod).chooseDelivery(work, [harbour]);
    await delay(0);
    state.dispatch(new SetUser({ ...customer, addresses: [home] }));
    await delay(0);
    expect(save).not.toHaveBeenCalled();
  });

  it('does not save the address of the former customer for the next one who signs in', async () => {
    const save = vi.spyOn(TestBed.inject(CustomerRecord), 'save').mockResolvedValue(false);
    // The first customer is signed in, but their record never loads.
    state.dispatch(new SetQvToken('first'), new SetLoginState('login_completed'));
    TestBed.inject(CustomerAddress).startListening();
    TestBed.inject(DeliveryMethod).chooseDelivery(home, [harbour]);
    await delay(0);
    state.dispatch(...forgetCustomer(false, 'login_loading'), new SetQvToken('second'));
    state.dispatch(new SetUser({ ...customer, addresses: [] }));
    await delay(0);
    expect(save).not.toHaveBeenCalled();
  });

  it('keeps changes that the customer makes to an address while it is being checked', async () => {
    let respond!: (response: AddressCheckResponse) => void;
    state.dispatch(new SetUser({ ...customer, addresses: [work] }));
    responses = [new Promise(resolve => (respond = resolve))];
    const accepted = service.selectAddress(work);
    await expect.poll(() => requestedIds).toEqual(['work']);
    state.dispatch(new SetUser({ ...customer, addresses: [{ ...work, comments: 'Ring twice' }] }));
    respond({ ...servedBy('harbour'), updated_address: updatedAddress });
    await accepted;
    expect(choice().selectedAddress).toEqual({ ...work, ...updatedAddress, comments: 'Ring twice' });
  });

  it.each<[string, string | number | undefined, string | null, string | null]>([
    ['an address of another company, which is rejected', '7', '8', null],
    ['an address of the selected company', 8, '8', 'work'],
    ['an address of any company while none is selected', '7', null, 'work'],
  ])(
    'if the group saves addresses by company, accepts only addresses of the selected company: %s',
    async (_, owner, company, selected) => {
      state.dispatch(
        new SetGroupApp({ group: 'pondic', vatBasedCustomerAddressesActive: true } as GroupApp),
        new SetMigrationCustomerID(company),
        new SetUser({ ...customer, addresses: [{ ...work, migration_customer_id: owner as string }] }),
      );
      TestBed.inject(DeliveryMethod).chooseDelivery(home, [harbour]);
      responses = [servedBy('harbour')];
      await service.selectAddress(work);
      expect(choice().selectedAddress?.address_id ?? null).toBe(selected);
      const messages = selected ? [] : ['delivery-method-address.you-must-select-an-address'];
      await expect.poll(() => dialogs.shown).toEqual(messages);
    },
  );

  it('accepts any address for all stores that deliver if the group has disabled the check of addresses', async () => {
    state.dispatch(
      new SetGroupApp({ group: 'pondic', checkAddressesDisabled: true } as GroupApp),
      new SetStores([harbour, { store_id: 'station', disableOrderDelivery: true }]),
    );
    expect(await service.selectAddress(work)).toBe(true);
    expect(choice().validStores).toEqual([harbour]);
  });

  describe('recheck()', () => {
    it.each<[string, AddressCheckResponse | Error, object[], boolean, string | null]>([
      ['the current store still delivers there', servedBy('harbour'), [], true, 'home'],
      ['the current store and a second one deliver there', servedBy('harbour', 'station'), [], true, 'home'],
      [
        'only a different store delivers there, and the customer gives up the cart',
        servedBy('station'),
        [yes],
        false,
        'home',
      ],
      [
        'only a different store delivers there, and the customer keeps the cart',
        servedBy('station'),
        [no],
        false,
        'home',
      ],
      ['no store delivers there any more', servedBy(), [{}], false, null],
      [
        'the server refuses the check',
        { success: false, comment_id: 'general_error', validStores: [] },
        [{}],
        false,
        'home',
      ],
      ['the server does not respond', new Error(), [{}], false, 'home'],
    ])(
      'clears the selected address only if no store delivers there any more: %s',
      async (_, response, dialogResults, accepted, selected) => {
        TestBed.inject(DeliveryMethod).chooseDelivery(home, [harbour]);
        state.dispatch(new SetCartProducts(fullCart));
        dialogs.replies = dialogResults;
        responses = [response];
        expect(await service.recheck({ ordering: true })).toBe(accepted);
        await expect.poll(() => dialogs.replies, { message: 'all expected dialogs have opened' }).toEqual([]);
        expect(choice().selectedAddress?.address_id ?? null).toBe(selected);
      },
    );

    it.each<[string, AddressCheckResponse | Error]>([
      ['rejects the request', { success: false, comment_id: 'general_error', validStores: [] }],
      ['does not respond', new Error()],
    ])('keeps the address and shows no alert if the server %s during a background check', async (_, response) => {
      const loading: unknown[] = [];
      TestBed.inject(DeliveryMethod).chooseDelivery(home, [harbour]);
      state.watch(all => all.deliveryMethodAddress.selectedAddressLoading).subscribe(flag => loading.push(flag));
      responses = [response];
      expect(await service.recheck()).toBe(false);
      await delay(0);
      expect(choice().selectedAddress).toEqual(home);
      expect({ shown: dialogs.shown, loading }).toEqual({ shown: [], loading: [false] });
    });

    it('does not overwrite an order type saved by another window', async () => {
      TestBed.inject(DeliveryMethod).chooseDelivery(home, [harbour]);
      const takeAway = JSON.stringify({ orderPickup: true, dineIn: false });
      localStorage['deliveryMethodAddress'] = takeAway;
      responses = [servedBy('harbour')];
      expect(await service.recheck()).toBe(true);
      expect(localStorage['deliveryMethodAddress']).toBe(takeAway);
    });

    it('checks no address for take-away', async () => {
      TestBed.inject(DeliveryMethod).chooseTakeaway();
      expect(await service.recheck()).toBe(true);
      expect(requestedIds).toEqual([]);
    });
  });

  describe('when it restores the address of the last visit', () => {
    const remember = () => {
      localStorage['deliveryMethodAddress'] = JSON.stringify({
        orderPickup: false,
        dineIn: false,
        selectedAddress: home,
      });
      TestBed.inject(DeliveryMethod).restore(harbour);
    };

    it('repeats a failed check once the server is reachable', async () => {
      responses = [new Error(), servedBy('harbour')];
      remember();
      await expect.poll(() => requestedIds).toEqual(['home']);
      await delay(0);
      expect(choice()).toMatchObject({ checkSelectedAddress: home, selectedAddressLoading: false });
      expect(localStorage['deliveryMethodAddress']).toContain('home');
      TestBed.inject(Channel).alive.next();
      await expect.poll(() => choice()).toMatchObject({ checkSelectedAddress: null, selectedAddress: home });
      expect(dialogs.shown, 'no dialogs').toEqual([]);
    });

    it('tells the customer if they select a store during the check that does not deliver to this address', async () => {
      let respond!: (response: AddressCheckResponse) => void;
      responses = [new Promise(resolve => (respond = resolve))];
      remember();
      await expect.poll(() => requestedIds).toEqual(['home']);
      state.dispatch(new SetCurrentStoreId('park'));
      respond(servedBy('harbour'));
      await expect.poll(() => dialogs.shown).toEqual(['ui.lost-address']);
      expect(choice()).toMatchObject({ checkSelectedAddress: null, orderPickup: null });
      expect(now().currentStore.currentStoreId).toBe('park');
    });

    it('ignores the response if the customer selects a store without delivery during the check', async () => {
      let respond!: (response: AddressCheckResponse) => void;
      responses = [new Promise(resolve => (respond = resolve))];
      remember();
      await expect.poll(() => requestedIds).toEqual(['home']);
      state.dispatch(new SetCurrentStoreId('park'));
      TestBed.inject(DeliveryMethod).restore({ store_id: 'park', disableOrderDelivery: true });
      respond(servedBy('harbour'));
      await delay(0);
      expect(dialogs.shown).toEqual([]);
      expect(localStorage['deliveryMethodAddress']).toContain('home');
    });

    it('keeps the saved address, but does not change the store by itself if only a different store delivers there', async () => {
      responses = [servedBy('station')];
      remember();
      await expect.poll(() => choice()).toMatchObject({ checkSelectedAddress: null, orderPickup: null });
      expect(now().currentStore.currentStoreId).toBe('harbour');
      expect(localStorage['deliveryMethodAddress']).toContain('home');
    });
  });
});
