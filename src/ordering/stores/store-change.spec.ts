import { TestBed } from '@angular/core/testing';
import { provideStore } from '@ngrx/store';
import { provideTranslateService } from '@ngx-translate/core';
import { delay } from 'es-toolkit';
import { DataStorageService } from '../../core/data/data-storage';
import type { CartCustomOption } from '../../core/records/cart';
import type { GroupApp } from '../../core/records/group';
import type { CartProduct } from '../../core/records/product';
import type { Store } from '../../core/records/store';
import { SetCurrentStoreId, SetGroupApp, SetStores } from '../../core/store/app';
import { AddUpdateCustomOptionSelection, ClearCart, SetCartProducts } from '../../core/store/cart';
import { reducers } from '../../core/store/root';
import { forgetCustomer } from '../../core/store/sign-out';
import { injectState } from '../../core/store/state';
import { answerDialogs } from '../../test-dialogs';
import { StoreChange } from './store-change';

const line = (cart_id: string, store_id = 'harbour') => ({ cart_id, product_id: 'pie', store_id }) as CartProduct;
const tip: CartCustomOption = {
  timestamp: '1',
  type: 'checkbox',
  active: true,
  choices: [
    { timestamp: '2', price: 0.5 },
    { timestamp: '3', price: 0 },
  ],
};
const harbour: Store = {
  store_id: 'harbour',
  cartCustomOptionsActive: true,
  cartCustomOptions: [tip],
  preorderActive: true,
};
const station: Store = { store_id: 'station' };

describe('StoreChange', () => {
  let state: ReturnType<typeof injectState>;
  let dialogs: ReturnType<typeof answerDialogs>;
  const now = () => state.now(all => all);

  async function startWith(
    saved: Record<string, unknown> = {},
    group: Partial<GroupApp> = {},
    stores = [harbour, station],
  ) {
    for (const [key, value] of Object.entries(saved))
      localStorage.setItem(key, typeof value === 'string' ? value : JSON.stringify(value));
    TestBed.inject(StoreChange).startListening();
    state.dispatch(new SetCurrentStoreId('harbour'), new SetStores(stores));
    state.dispatch(new SetGroupApp({ group: 'pondic', ...group }));
    await delay(0);
  }

  beforeEach(() => {
    dialogs = answerDialogs();
    const data: Partial<DataStorageService> = {
      getPreorderDays: async () => ({ success: true, preorder_delivery_days: [], preorder_pickup_days: [] }),
    };
    TestBed.configureTestingModule({
      providers: [
        provideStore(reducers),
        provideTranslateService(),
        { provide: DataStorageService, useValue: data },
        dialogs.providers,
      ],
    });
    state = TestBed.runInInjectionContext(injectState);
  });

  const savedValues = {
    store_id: 'harbour',
    cart: [line('1')],
    checkboxPromotions: [{ promo_id: '4', promoCheckbox: true }],
    cartCustomOptions: [{ timestamp: '1', choices: [{ timestamp: '2', qty: 2, price: 9, selected: true }] }],
    deliveryMethodAddress: { orderPickup: true, dineIn: false },
  };

  it('restores the cart, promotions, extras and order type when the app starts', async () => {
    await startWith(savedValues);
    expect(now()).toMatchObject({
      cart: { products: savedValues.cart },
      checkboxPromotions: { checkboxPromotions: savedValues.checkboxPromotions },
      deliveryMethodAddress: savedValues.deliveryMethodAddress,
    });
    const [{ choices }] = now().cartCustomOptionsSelections.cartCustomOptionsSelections ?? [];
    expect(choices).toMatchObject([{ qty: 2, price: 0.5, selected: true }, { selected: false }]);
  });

  it.each(['cart', 'checkboxPromotions', 'cartCustomOptions', 'deliveryMethodAddress'])(
    'restores all other saved values if the saved %s is damaged',
    async key => {
      await startWith({ ...savedValues, [key]: '{broken' });
      expect(now().cartCustomOptionsSelections.cartCustomOptionsSelections).toHaveLength(1);
      expect(localStorage.getItem(key)).not.toBe('{broken');
    },
  );

  it('keeps the order type after a change of store, but not the promotions and extras', async () => {
    await startWith(savedValues);
    state.dispatch(new SetCurrentStoreId('station'));
    await delay(0);
    expect(now()).toMatchObject({
      checkboxPromotions: { checkboxPromotions: null },
      cartCustomOptionsSelections: { cartCustomOptionsSelections: null },
      deliveryMethodAddress: savedValues.deliveryMethodAddress,
    });
    expect(localStorage['store_id']).toBe('station');
    for (const key of ['checkboxPromotions', 'cartCustomOptions']) expect(localStorage[key]).toBeUndefined();
  });

  describe('with a preorder slot', () => {
    const selectedPreorderDate = { date: '05-01-2026', hour: '13:30', selectedMethod: 'takeaway' as const };
    const savedSlot = { deliveryMethodAddress: { ...savedValues.deliveryMethodAddress, selectedPreorderDate } };
    const harbourWithoutPreorders = { ...harbour, preorderActive: false };

    const expectLostSlot = () => {
      expect(now().deliveryMethodAddress).toMatchObject({ selectedPreorderDate: null, preorderResponse: null });
      expect(localStorage['deliveryMethodAddress']).not.toContain('13:30');
      expect(dialogs.shown).toEqual(['popups.pre-order-popup.store-does-not-have-preorder-enalbed']);
    };

    it.each([
      ['the new store takes no preorders', new SetCurrentStoreId('station')],
      ['the store stops taking preorders', new SetStores([harbourWithoutPreorders, station])],
    ])('tells the customer that the slot is lost if %s', async (_, change) => {
      await startWith(savedSlot);
      expect(now().deliveryMethodAddress).toMatchObject({ selectedPreorderDate, preorderResponse: {} });
      state.dispatch(change);
      await delay(0);
      expectLostSlot();
    });

    it('tells the customer that the slot is lost if the store has stopped taking preorders since the last visit', async () => {
      await startWith(savedSlot, {}, [harbourWithoutPreorders]);
      expectLostSlot();
    });
  });

  it('keeps the customer’s choices when the store changes its extras', async () => {
    const extras = () => now().cartCustomOptionsSelections.cartCustomOptionsSelections;
    const changeExtras = async (...cartCustomOptions: CartCustomOption[]) => {
      state.dispatch(new SetStores([{ ...harbour, cartCustomOptions }, station]));
      await delay(0);
    };
    const straws: CartCustomOption = { timestamp: '4', type: 'radio', isRequired: true, choices: [{ timestamp: '5' }] };
    const preselectedStraw = { ...straws, choices: [{ timestamp: '6', selected: true }] };
    await startWith();
    state.dispatch(
      new AddUpdateCustomOptionSelection({ ...tip, choices: tip.choices!.map(one => ({ ...one, selected: true })) }),
    );

    await changeExtras({ ...tip, choices: [{ timestamp: '2', price: 0.8 }, { timestamp: '7' }] }, straws);
    expect(extras()).toMatchObject([
      {
        choices: [
          { timestamp: '2', price: 0.8, selected: true },
          { timestamp: '7', selected: false },
        ],
      },
      straws,
    ]);
    await changeExtras(preselectedStraw);
    expect(extras()).toEqual([preselectedStraw]);
  });

  it('selects take-away automatically as long as the current store offers nothing else', async () => {
    await startWith();
    state.dispatch(
      new SetStores([harbour, { ...station, disableOrderDelivery: true }]),
      new SetCurrentStoreId('station'),
    );
    await delay(0);
    expect(now().deliveryMethodAddress).toMatchObject({ orderPickup: true, dineIn: false });
    state.dispatch(...forgetCustomer());
    await delay(0);
    expect(now().deliveryMethodAddress).toMatchObject({ orderPickup: true, dineIn: false });
    state.dispatch(new SetCurrentStoreId('harbour'));
    await delay(0);
    expect(now().deliveryMethodAddress).toMatchObject({ orderPickup: null, dineIn: null });
  });

  it('clears the order type when the store stops offering it', async () => {
    await startWith(savedValues);
    state.dispatch(new SetStores([{ ...harbour, disableOrderPickup: true }, station]));
    await delay(0);
    expect(now().deliveryMethodAddress).toMatchObject({ orderPickup: null, dineIn: null });
    expect(now().cart.products).toEqual(savedValues.cart);
  });

  it('restores neither the cart nor the order type in a booking app', async () => {
    await startWith(savedValues, { active_reservation_app: true });
    expect(now()).toMatchObject({ cart: { products: null }, deliveryMethodAddress: { orderPickup: null } });
    expect(localStorage['deliveryMethodAddress']).toBeUndefined();
  });

  it('saves every change of the cart', async () => {
    await startWith(savedValues);
    state.dispatch(new SetCartProducts([line('1'), line('2')]));
    await delay(0);
    expect(JSON.parse(localStorage['cart'])).toHaveLength(2);
    state.dispatch(new ClearCart());
    await delay(0);
    expect(localStorage['cart']).toBeUndefined();
  });
});
