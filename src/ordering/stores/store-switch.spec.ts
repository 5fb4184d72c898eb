import { TestBed } from '@angular/core/testing';
import { provideStore } from '@ngrx/store';
import { provideTranslateService } from '@ngx-translate/core';
import type { CartProduct } from '../../core/records/product';
import { useSettings } from '../../core/settings';
import { SetCurrentStoreId } from '../../core/store/app';
import { SetCartProducts } from '../../core/store/cart';
import { SetCustomerPricelist } from '../../core/store/catalog';
import { SetOrderPickup, SetSelectedAddress } from '../../core/store/delivery';
import { reducers } from '../../core/store/root';
import { injectState } from '../../core/store/state';
import { answerDialogs } from '../../test-dialogs';
import { StoreSwitch } from './store-switch';

const pie = { cart_id: '1', product_id: 'pie', store_id: 'harbour' } as CartProduct;
const home = { address_id: '1', formatted_address: 'Pier 1' };

/** Changes the store with a cart, an address or both selected, and closes the question with `role`. */
async function change(has: { cart?: boolean; address?: boolean }, role: 'confirm' | 'cancel', address = true) {
  localStorage.clear();
  useSettings({});
  const dialogs = answerDialogs({ role });
  TestBed.resetTestingModule().configureTestingModule({
    providers: [provideStore(reducers), provideTranslateService(), dialogs.providers],
  });
  const state = TestBed.runInInjectionContext(() => injectState());
  state.dispatch(
    new SetCurrentStoreId('harbour'),
    new SetCartProducts(has.cart ? [pie] : null),
    new SetSelectedAddress(has.address ? home : null),
    new SetOrderPickup(false),
    new SetCustomerPricelist([]),
  );
  const changed = await TestBed.inject(StoreSwitch).change('station', { keyPrefix: 'some', address });
  const { cart, catalog, currentStore, deliveryMethodAddress: method } = state.now(all => all);
  const kept = [cart.products?.length && 'cart', method.selectedAddress && 'address'].filter(Boolean);
  expect(currentStore.currentStoreId).toBe(changed ? 'station' : 'harbour');
  // Prices of one store must not show at another.
  expect(catalog.customerPricelist).toEqual(changed ? null : []);
  if (has.address) expect(method.orderPickup).toBe(kept.includes('address') ? false : null);
  const keyParts = /^some\.if-you-change-store-your-|-will-be-deleted-do-you-want-to-continue$/g;
  return { questions: dialogs.shown.map(question => question.replace(keyParts, '')), kept };
}

it.each([
  [{}, [], []],
  [{ cart: true }, ['cart-products'], []],
  [{ address: true }, ['address'], []],
  [{ cart: true, address: true }, ['cart-products-and-your-address'], []],
])('with %j selected, changes the store after a question about %j', async (has, questions, kept) => {
  expect(await change(has, 'confirm')).toEqual({ questions, kept });
  expect(await change(has, 'cancel')).toEqual({ questions, kept: Object.keys(has) });
});

it('keeps the address when the store changes without the option `address`', async () => {
  expect(await change({ cart: true, address: true }, 'confirm', false)).toEqual({
    questions: ['cart-products'],
    kept: ['address'],
  });
});
