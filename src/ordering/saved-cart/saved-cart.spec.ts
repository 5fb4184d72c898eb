import { TestBed } from '@angular/core/testing';
import { provideStore } from '@ngrx/store';
import type { CartProduct } from '../../core/records/product';
import { SetCurrentStoreId } from '../../core/store/app';
import { ClearCart, SetCartProducts } from '../../core/store/cart';
import { reducers } from '../../core/store/root';
import { injectState } from '../../core/store/state';
import { SavedCart } from './saved-cart';

const pies = (quantity: number, productTotal?: string) =>
  [{ cart_id: '1', product_id: 'pie', store_id: 'harbour', quantity, productTotal }] as CartProduct[];
const settled = () => new Promise(resolve => setTimeout(resolve));

function open(store_id: string | null = 'harbour') {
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

beforeEach(() => {
  localStorage.clear();
  sessionStorage.clear();
});

const hotdogs = [{ cart_id: '7', product_id: 'hotdog', store_id: 'station', quantity: 1 }] as CartProduct[];

it.each<[string, restored: 'own' | 'device', cart: CartProduct[] | null]>([
  ['another store has taken its place', 'own', hotdogs],
  ['another store was chosen in another window', 'own', []],
  ['another window has emptied or ordered it', 'device', null],
  ['another window has changed it', 'device', pies(2)],
])('is found again after a reload, though %s: the one of the %s', async (_, restored, cart) => {
  localStorage['cart'] = JSON.stringify(pies(1));
  open();
  await settled();

  if (cart) localStorage['cart'] = JSON.stringify(cart);
  else localStorage.removeItem('cart');
  TestBed.resetTestingModule();
  expect(open().now(state => state.cart.products)).toEqual(restored === 'own' ? pies(1) : cart);
});

it('keeps what another window has just changed when only a price comes here', async () => {
  const saved = () => JSON.parse(localStorage['cart'])[0];
  localStorage['cart'] = JSON.stringify(pies(1));
  const state = open();
  await settled();

  localStorage['cart'] = JSON.stringify(pies(2));
  state.dispatch(new SetCartProducts(pies(1, '3.00')));
  await settled();
  expect(saved().quantity).toBe(2);

  saveInOtherWindow(pies(2));
  await settled();
  expect(state.now(({ cart }) => cart.products)).toEqual(pies(2));

  state.dispatch(new SetCartProducts(pies(2, '6.00')));
  await settled();
  expect(saved().productTotal, 'nobody else has changed anything').toBe('6.00');
});

it('leaves the cart of another store alone when only a price comes here', async () => {
  localStorage['cart'] = JSON.stringify(pies(1));
  const state = open();
  await settled();

  for (const others of [[], hotdogs]) {
    saveInOtherWindow(others);
    await settled();
    state.dispatch(new SetCartProducts(pies(1, `${others.length}.00`)));
    await settled();
    expect(JSON.parse(localStorage['cart'])).toEqual(others);
  }
  state.dispatch(new SetCartProducts(pies(2)));
  await settled();
  expect(JSON.parse(localStorage['cart'])).toEqual(pies(2));
});

it('is on the device again once the cart of another store is ordered', async () => {
  localStorage['cart'] = JSON.stringify(pies(1));
  open();
  await settled();
  saveInOtherWindow(hotdogs);
  saveInOtherWindow(null);
  expect(JSON.parse(localStorage['cart'])).toEqual(pies(1));
});

it('leaves what a coupon has brought to the window in which it is ticked', async () => {
  const gift = (coupon: number): CartProduct =>
    ({ cart_id: `gift-${coupon}`, product_id: 'cola', store_id: 'harbour', product_coupon_timestamp: coupon }) as never;
  localStorage['cart'] = JSON.stringify(pies(1));
  const state = open();
  const lines = () => state.now(({ cart }) => cart.products);
  await settled();

  saveInOtherWindow([...pies(1), gift(1)]);
  await settled();
  expect(lines()).toEqual(pies(1));

  state.dispatch(new SetCartProducts([...pies(1), gift(2)]));
  await settled();
  saveInOtherWindow([...pies(3), gift(1)]);
  await settled();
  expect(lines()).toEqual([...pies(3), gift(2)]);
});

it('brings nothing back that another window orders at the very moment', async () => {
  localStorage['cart'] = JSON.stringify(pies(1));
  const state = open();
  localStorage.removeItem('cart');
  await settled();
  expect(localStorage['cart']).toBeUndefined();
  window.dispatchEvent(new StorageEvent('storage', { key: 'cart', oldValue: JSON.stringify(pies(1)), newValue: null }));
  expect(state.now(({ cart }) => cart.products)).toBeNull();
});

it('is not written by who has only read it: another window may just have ordered it', async () => {
  localStorage['cart'] = JSON.stringify(pies(1));
  const write = vi.spyOn(Storage.prototype, 'setItem');
  open();
  await settled();
  expect(write.mock.contexts).toContain(sessionStorage);
  expect(write.mock.contexts).not.toContain(localStorage);
  write.mockRestore();
});

it('is saved as it came in when there was none, and stays gone', async () => {
  const state = open();
  await settled();
  state.dispatch(new SetCartProducts(pies(1)));
  await settled();
  expect(JSON.parse(localStorage['cart'])).toEqual(pies(1));
  state.dispatch(new ClearCart());
  await settled();
  expect(localStorage['cart']).toBeUndefined();
});

it.each([
  ['the last line is taken out', () => new SetCartProducts([])],
  ['it is ordered', () => new ClearCart()],
])('is gone from the device, and so from every window, when %s', async (_, empty) => {
  localStorage['cart'] = JSON.stringify(pies(1));
  const state = open();
  await settled();
  state.dispatch(empty());
  await settled();
  expect(localStorage['cart']).toBeUndefined();
});

describe('before the stores are known', () => {
  it('is gone from the device when it was ordered', async () => {
    localStorage['cart'] = JSON.stringify(pies(1));
    const state = open(null);
    state.dispatch(new ClearCart());
    await settled();
    expect(localStorage['cart']).toBeUndefined();
  });

  it('has nothing to do with the cart of another store', async () => {
    localStorage['cart'] = JSON.stringify(pies(1));
    const state = open(null);
    await settled();
    saveInOtherWindow(hotdogs);
    expect(state.now(({ cart }) => cart.products)).toEqual(pies(1));
    state.dispatch(new ClearCart());
    await settled();
    expect(JSON.parse(localStorage['cart'])).toEqual(hotdogs);
  });
});

it('outlives a device that somebody else has cleared', async () => {
  localStorage['cart'] = JSON.stringify(pies(1));
  const state = open();
  await settled();
  localStorage.clear();
  window.dispatchEvent(new StorageEvent('storage', { key: null }));
  await settled();
  expect(state.now(({ cart }) => cart.products)).toEqual(pies(1));
});
