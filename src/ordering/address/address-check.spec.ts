import { TestBed } from '@angular/core/testing';
import { Router } from '@angular/router';
import { AlertController } from '@ionic/angular/alert-controller';
import { LoadingController } from '@ionic/angular/loading-controller';
import { ModalController } from '@ionic/angular/modal-controller';
import { ToastController } from '@ionic/angular/toast-controller';
import { provideStore } from '@ngrx/store';
import { provideTranslateService } from '@ngx-translate/core';
import { DataStorageService } from '../../core/data/data-storage';
import type { Address } from '../../core/records/address';
import type { AddressCheckResponse } from '../../core/records/delivery';
import type { GroupApp } from '../../core/records/group';
import type { CartProduct } from '../../core/records/product';
import { useSettings } from '../../core/settings';
import { SetCurrentStoreId, SetGroupApp, SetStores } from '../../core/store/app';
import { SetLoginState, SetMigrationCustomerID, SetUser } from '../../core/store/auth';
import { SetCartProducts } from '../../core/store/cart';
import { SetTriggerCheckAddressTimestamp } from '../../core/store/checkout';
import { reducers } from '../../core/store/root';
import { injectState } from '../../core/store/state';
import { DeliveryMethod } from '../delivery-method/delivery-method';
import { AddressService } from './address-check';

const address = (address_id: string): Address => ({ address_id, userLat: 37.9, userLng: 23.7 });
const [home, work] = ['home', 'work'].map(address);
const serving = (...ids: string[]): AddressCheckResponse => ({
  success: true,
  validStores: ids.map(store_id => ({ store_id })),
  deliveryAreas: ids.map(timestamp => ({ timestamp })),
});
/** All that waits for nothing from outside has happened. */
const settled = () => new Promise(resolve => setTimeout(resolve));

describe('an address that is handed over', () => {
  let state: ReturnType<typeof injectState>;
  let service: AddressService;
  let answers: (AddressCheckResponse | Error | Promise<AddressCheckResponse>)[];
  let asked: unknown[];
  /** What the customer does with alerts and popups, in turn. */
  let replies: object[];
  let shown: string[];
  const now = () => state.now(all => all);
  const method = () => now().deliveryMethodAddress;

  const overlays = {
    create: async (options: { message?: string; component?: { name: string } }) => {
      shown.push(options.message ?? 'popup');
      const reply = replies.shift() ?? {};
      return Object.assign(document.createElement('div'), {
        present: async () => undefined,
        dismiss: async () => true,
        onDidDismiss: async () => reply,
      });
    },
  };

  beforeEach(() => {
    localStorage.clear();
    useSettings({});
    [answers, asked, replies, shown] = [[], [], [], []];
    const data: Partial<DataStorageService> = {
      checkFormattedAddress: async ({ address_id }) => {
        asked.push(address_id);
        const answer = await answers.shift();
        if (!answer || answer instanceof Error) throw answer;
        return answer as AddressCheckResponse & { success: true };
      },
    };
    TestBed.configureTestingModule({
      providers: [
        provideStore(reducers),
        provideTranslateService(),
        { provide: DataStorageService, useValue: data },
        { provide: Router, useValue: { url: '/cart' } },
        ...[AlertController, ModalController, ToastController, LoadingController].map(provide => ({
          provide,
          useValue: overlays,
        })),
      ],
    });
    state = TestBed.runInInjectionContext(injectState);
    service = TestBed.inject(AddressService);
    service.checkToSelectAddressSubs();
    state.dispatch(
      new SetGroupApp({ group: 'pondic' } as GroupApp),
      new SetStores(['harbour', 'station', 'park'].map(store_id => ({ store_id }))),
      new SetCurrentStoreId('harbour'),
      new SetLoginState('no_login'),
    );
  });

  const yes = { role: 'confirm' };
  const no = { role: 'cancel' };
  const chosen = (store_id: string) => ({ data: store_id });
  const full = [{ cart_id: '1' }] as CartProduct[];

  it.each<{
    name: string;
    at: string[];
    cart?: CartProduct[];
    replies?: object[];
    selected: string | null;
    store?: string;
  }>([
    { name: 'its store is the current one', at: ['harbour'], cart: full, selected: 'work' },
    { name: 'another store delivers, the cart is empty', at: ['station'], selected: 'work', store: 'station' },
    { name: 'the cart may go', at: ['station'], cart: full, replies: [yes], selected: 'work', store: 'station' },
    { name: 'the cart has to stay', at: ['station'], cart: full, replies: [no], selected: 'home' },
    {
      name: 'one of several stores is chosen',
      at: ['station', 'park'],
      replies: [chosen('park')],
      selected: 'work',
      store: 'park',
    },
    {
      name: 'the chosen one would cost the cart',
      at: ['station', 'park'],
      cart: full,
      replies: [chosen('park'), no],
      selected: 'home',
    },
    { name: 'no store is chosen', at: ['station', 'park'], replies: [{}], selected: null },
    { name: 'nobody delivers there', at: [], selected: null },
  ])('when $name: $selected', async ({ at, cart = null, replies: given = [], selected, store = 'harbour' }) => {
    TestBed.inject(DeliveryMethod).chooseDelivery(home);
    state.dispatch(new SetCartProducts(cart));
    replies = given;
    answers = [serving(...at)];
    service.selectAddress(work);
    await expect.poll(() => [asked, method().selectedAddressLoading]).toEqual([['work'], false]);

    expect(method().selectedAddress?.address_id ?? null).toBe(selected);
    expect(now().currentStore.currentStoreId).toBe(store);
    expect(method()).toMatchObject({ checkSelectedAddress: null, orderPickup: selected ? false : null });
    expect(JSON.parse(localStorage.getItem('deliveryMethodAddress') ?? '{}').selectedAddress?.address_id ?? null).toBe(
      selected,
    );
    // Terms of an address that was turned down would charge the wrong delivery.
    if (selected === 'home') expect(method().validStores).toBeNull();
    expect(replies, 'everything was asked').toEqual([]);
  });

  it('is dropped when the customer chooses otherwise meanwhile', async () => {
    let reply!: (answer: AddressCheckResponse) => void;
    answers = [new Promise(resolve => (reply = resolve))];
    service.selectAddress(work);
    await expect.poll(() => asked).toEqual(['work']);
    TestBed.inject(DeliveryMethod).chooseTakeaway({ plate: 'ABC 123' });
    reply(serving('station'));
    await expect.poll(() => method().selectedAddressLoading).toBe(false);
    expect(method()).toMatchObject({ orderPickup: true, carTakeAwayPlateNumber: 'ABC 123', selectedAddress: null });
    expect(now().currentStore.currentStoreId).toBe('harbour');
  });

  it('gives way to a newer one', async () => {
    answers = [serving('station'), serving('harbour')];
    service.selectAddress(work);
    await expect.poll(() => asked).toEqual(['work']);
    service.selectAddress(home);
    await expect.poll(() => method().selectedAddress?.address_id).toBe('home');
    expect(asked).toEqual(['work', 'home']);
    expect(now().currentStore.currentStoreId).toBe('harbour');
  });

  it('waits until it is known who is signed in', async () => {
    state.dispatch(new SetLoginState('login_loading'));
    answers = [serving('harbour')];
    service.selectAddress(work);
    await settled();
    expect(asked).toEqual([]);
    state.dispatch(new SetLoginState('login_completed'));
    await expect.poll(() => method().selectedAddress?.address_id).toBe('work');
  });

  it('becomes what the server knows of it', async () => {
    const customer = { customer_id: '1', mobile: '1', addresses: [{ ...work, floor: '3' }] };
    state.dispatch(new SetUser({ ...customer, addresses: [] }));
    answers = [
      { ...serving('harbour'), updated_customer: customer, updated_address: { address_id: 'work', comments: 'Ring' } },
    ];
    service.selectAddress(work);
    await expect.poll(() => method().selectedAddress).toEqual({ ...work, floor: '3', comments: 'Ring' });
  });

  it.each([
    ['no address of this company', '7', null],
    ['an address of this company', '8', 'work'],
  ])('is %s', async (_, migration_customer_id, selected) => {
    state.dispatch(
      new SetGroupApp({ group: 'pondic', vatBasedCustomerAddressesActive: true } as GroupApp),
      new SetMigrationCustomerID('8'),
      new SetUser({ customer_id: '1', mobile: '1', addresses: [{ ...work, migration_customer_id }] }),
    );
    TestBed.inject(DeliveryMethod).chooseDelivery(home);
    answers = [serving('harbour')];
    service.selectAddress(work);
    await expect.poll(() => method().selectedAddress?.address_id ?? null).toBe(selected);
  });

  describe('by the checkout', () => {
    const verdict = () => {
      const { checkAddressLoading, checkAddressSuccess } = now().manuallyTriggerFinalPriceCheckAddress;
      return checkAddressLoading ? 'waiting' : checkAddressSuccess;
    };
    const check = () => state.dispatch(new SetTriggerCheckAddressTimestamp(`${Math.random()}`));

    it.each<[string, AddressCheckResponse | Error, object[], boolean, string | null]>([
      ['still served', serving('harbour'), [], true, 'home'],
      ['served by another store, which is fine', serving('station'), [yes], true, 'home'],
      ['served by another store, which is not', serving('station'), [no], false, 'home'],
      ['served no more, which the missing method tells', serving(), [], true, null],
      ['refused', { success: false, comment_id: 'general_error' }, [{}], false, 'home'],
      ['not answered', new Error(), [{}], false, 'home'],
    ])('is %s', async (_, answer, given, success, selected) => {
      TestBed.inject(DeliveryMethod).chooseDelivery(home);
      state.dispatch(new SetCartProducts(full));
      replies = given;
      answers = [answer];
      const verdicts = new Set<unknown>();
      state.watch(verdict).subscribe(value => verdicts.add(value));
      check();
      await expect.poll(() => [asked, verdict()]).toEqual([['home'], success]);
      expect(method().selectedAddress?.address_id ?? null).toBe(selected);
      expect([...verdicts], 'no verdict before the end').toEqual(
        success ? [false, 'waiting', true] : [false, 'waiting'],
      );
    });
  });
});
