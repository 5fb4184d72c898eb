import { TestBed } from '@angular/core/testing';
import { provideStore } from '@ngrx/store';
import type { CartProduct } from '../../core/records/product';
import { SetCurrentStoreId } from '../../core/store/app';
import { SetCartProducts } from '../../core/store/cart';
import { reducers } from '../../core/store/root';
import { injectState } from '../../core/store/state';
import { SavedCart } from './saved-cart';

const pies = (quantity: number, productTotal?: string) =>
  [{ cart_id: '1', product_id: 'pie', store_id: 'harbour', quantity, productTotal }] as CartProduct[];
const settled = () => new Promise(resolve => setTimeout(resolve));

it('keeps what another window has just changed when only a price comes here', async () => {
  const saved = () => JSON.parse(localStorage['cart'])[0];
  localStorage['cart'] = JSON.stringify(pies(1));
  TestBed.configureTestingModule({ providers: [provideStore(reducers)] });
  const state = TestBed.runInInjectionContext(injectState);
  state.dispatch(new SetCurrentStoreId('harbour'));
  TestBed.inject(SavedCart).restore();
  await settled();

  localStorage['cart'] = JSON.stringify(pies(2));
  state.dispatch(new SetCartProducts(pies(1, '3.00')));
  await settled();
  expect(saved().quantity).toBe(2);

  window.dispatchEvent(new StorageEvent('storage', { key: 'cart', newValue: localStorage['cart'] }));
  await settled();
  expect(state.now(({ cart }) => cart.products)).toEqual(pies(2));

  state.dispatch(new SetCartProducts(pies(2, '6.00')));
  await settled();
  expect(saved().productTotal, 'nobody else has changed anything').toBe('6.00');
});
