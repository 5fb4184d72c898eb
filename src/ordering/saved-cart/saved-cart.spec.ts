import { TestBed } from '@angular/core/testing';
import { provideStore } from '@ngrx/store';
import { delay, omit } from 'es-toolkit';
import type { CartProduct } from '../../core/records/product';
import { SetCurrentStoreId } from '../../core/store/app';
import { ClearCart, SetCartProducts } from '../../core/store/cart';
import { reducers } from '../../core/store/root';
import { injectState } from '../../core/store/state';
import { SavedCart } from './saved-cart';

const pies = (quantity: number, productTotal?: string) =>
  [{ cart_id: '1', product_id: 'pie', store_id: 'harbour', quantity, productTotal }] as CartProduct[];

function restoreCart(store_id: string | null = 'harbour') {
  TestBed.configureTestingModule({ providers: [provideStore(reducers)] });
  const state = TestBed.runInInjectionContext(injectState);
  if (store_id) state.dispatch(new SetCurrentStoreId(store_id));
  TestBed.inject(SavedCart).restore();
  return state;
}
const saveInOtherWindow = (cart: CartProduct[] | null) => {
  const oldValue = localStorage['cart'];
  if (cart) localStorage['cart'] = JSON.stringify(cart);
  else localStorage.removeItem('cart');
  window.dispatchEvent(new StorageEvent('storage', { key: 'cart', oldValue, newValue: localStorage['cart'] }));
};

const hotdogs = [{ cart_id: '7', product_id: 'hotdog', store_id: 'station', quantity: 1 }] as CartProduct[];

it.each<[string, restored: 'sessionStorage' | 'localStorage', cart: CartProduct[] | null]>([
  ['changed the store and filled the cart there', 'sessionStorage', hotdogs],
  ['changed the store', 'sessionStorage', []],
  ['emptied or ordered the cart', 'localStorage', null],
  ['changed the cart', 'localStorage', pies(2)],
])(
  'after a reload, applies changes that another window made to the cart, unless that window changed the store: %s',
  async (_, restored, cart) => {
    localStorage['cart'] = JSON.stringify(pies(1));
    restoreCart();
    await delay(0);

    if (cart) localStorage['cart'] = JSON.stringify(cart);
    else localStorage.removeItem('cart');
    TestBed.resetTestingModule();
    expect(restoreCart().now(state => state.cart.products)).toEqual(restored === 'sessionStorage' ? pies(1) : cart);
  },
);

it('assigns saved products without a store id to the store of the last visit', () => {
  localStorage['store_id'] = 'harbour';
  localStorage['cart'] = JSON.stringify(pies(1).map(pie => omit(pie, ['store_id'])));
  expect(restoreCart(null).now(state => state.cart.products)).toEqual(pies(1));
});

it('keeps a quantity changed in another window when only prices change in this window', async () => {
  const saved = () => JSON.parse(localStorage['cart'])[0];
  localStorage['cart'] = JSON.stringify(pies(1));
  const state = restoreCart();
  await delay(0);

  localStorage['cart'] = JSON.stringify(pies(2));
  state.dispatch(new SetCartProducts(pies(1, '3.00')));
  await delay(0);
  expect(saved().quantity).toBe(2);

  saveInOtherWindow(pies(2));
  await delay(0);
  expect(state.now(({ cart }) => cart.products)).toEqual(pies(2));

  state.dispatch(new SetCartProducts(pies(2, '6.00')));
  await delay(0);
  expect(saved().productTotal, 'new price is saved, since no other window has changed the cart').toBe('6.00');
});

it('does not overwrite the saved cart of another store when only prices change in this window', async () => {
  localStorage['cart'] = JSON.stringify(pies(1));
  const state = restoreCart();
  await delay(0);

  for (const others of [[], hotdogs]) {
    saveInOtherWindow(others);
    await delay(0);
    state.dispatch(new SetCartProducts(pies(1, `${others.length}.00`)));
    await delay(0);
    expect(JSON.parse(localStorage['cart'])).toEqual(others);
  }
  state.dispatch(new SetCartProducts(pies(2)));
  await delay(0);
  expect(JSON.parse(localStorage['cart'])).toEqual(pies(2));
});

it('saves the cart in localStorage once another window has ordered the cart that had replaced it', async () => {
  localStorage['cart'] = JSON.stringify(pies(1));
  restoreCart();
  await delay(0);
  saveInOtherWindow(hotdogs);
  saveInOtherWindow(null);
  expect(JSON.parse(localStorage['cart'])).toEqual(pies(1));
});

it('shares the cart between windows, except products added by coupons, which are ticked in one window only', async () => {
  const gift = (coupon: number): CartProduct =>
    ({ cart_id: `gift-${coupon}`, product_id: 'cola', store_id: 'harbour', product_coupon_timestamp: coupon }) as never;
  localStorage['cart'] = JSON.stringify(pies(1));
  const state = restoreCart();
  const lines = () => state.now(({ cart }) => cart.products);
  await delay(0);

  saveInOtherWindow([...pies(1), gift(1)]);
  await delay(0);
  expect(lines()).toEqual(pies(1));

  state.dispatch(new SetCartProducts([...pies(1), gift(2)]));
  await delay(0);
  saveInOtherWindow([...pies(3), gift(1)]);
  await delay(0);
  expect(lines()).toEqual([...pies(3), gift(2)]);
});

it('empties the cart instead of saving it again if the customer has ordered it in another window', async () => {
  localStorage['cart'] = JSON.stringify(pies(1));
  const state = restoreCart();
  localStorage.removeItem('cart');
  await delay(0);
  expect(localStorage['cart']).toBeUndefined();
  window.dispatchEvent(new StorageEvent('storage', { key: 'cart', oldValue: JSON.stringify(pies(1)), newValue: null }));
  expect(state.now(({ cart }) => cart.products)).toBeNull();
});

it('does not write the restored cart back to localStorage', async () => {
  localStorage['cart'] = JSON.stringify(pies(1));
  const write = vi.spyOn(Storage.prototype, 'setItem');
  restoreCart();
  await delay(0);
  expect(write.mock.contexts).toContain(sessionStorage);
  expect(write.mock.contexts).not.toContain(localStorage);
});

it('keeps a new cart in localStorage until the cart is cleared', async () => {
  const state = restoreCart();
  await delay(0);
  state.dispatch(new SetCartProducts(pies(1)));
  await delay(0);
  expect(JSON.parse(localStorage['cart'])).toEqual(pies(1));
  state.dispatch(new ClearCart());
  await delay(0);
  expect(localStorage['cart']).toBeUndefined();
});

it.each([
  ['the last line is removed', () => new SetCartProducts([])],
  ['the cart is ordered', () => new ClearCart()],
])('removes the saved cart when %s', async (_, empty) => {
  localStorage['cart'] = JSON.stringify(pies(1));
  const state = restoreCart();
  await delay(0);
  state.dispatch(empty());
  await delay(0);
  expect(localStorage['cart']).toBeUndefined();
});

describe('after a reload, before the stores have loaded', () => {
  it('removes the saved cart if the order sent before the reload has succeeded', async () => {
    localStorage['cart'] = JSON.stringify(pies(1));
    const state = restoreCart(null);
    state.dispatch(new ClearCart());
    await delay(0);
    expect(localStorage['cart']).toBeUndefined();
  });

  it('ignores a cart that another window has saved for another store', async () => {
    localStorage['cart'] = JSON.stringify(pies(1));
    const state = restoreCart(null);
    await delay(0);
    saveInOtherWindow(hotdogs);
    expect(state.now(({ cart }) => cart.products)).toEqual(pies(1));
    state.dispatch(new ClearCart());
    await delay(0);
    expect(JSON.parse(localStorage['cart'])).toEqual(hotdogs);
  });
});

it('keeps the cart when another window clears all of localStorage', async () => {
  localStorage['cart'] = JSON.stringify(pies(1));
  const state = restoreCart();
  await delay(0);
  localStorage.clear();
  window.dispatchEvent(new StorageEvent('storage', { key: null }));
  await delay(0);
  expect(state.now(({ cart }) => cart.products)).toEqual(pies(1));
});
