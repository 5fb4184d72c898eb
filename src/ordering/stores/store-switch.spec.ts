import { TestBed } from '@angular/core/testing';
import { provideStore } from '@ngrx/store';
import { provideTranslateService } from '@ngx-translate/core';
import type { CartProduct } from '../../core/records/product';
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

/** Changes the store. If an alert asks whether to give up the cart or the address, closes it with `role`. */
async function change(
  selection: { cart?: boolean; address?: boolean },
  role: 'confirm' | 'cancel',
  clearsAddress = true,
) {
  const dialogs = answerDialogs({ role });
  TestBed.resetTestingModule().configureTestingModule({
    providers: [provideStore(reducers), provideTranslateService(), dialogs.providers],
  });
  const state = TestBed.runInInjectionContext(() => injectState());
  state.dispatch(
    new SetCurrentStoreId('harbour'),
    new SetCartProducts(selection.cart ? [pie] : null),
    new SetSelectedAddress(selection.address ? home : null),
    new SetOrderPickup(false),
    new SetCustomerPricelist([]),
  );
  const changed = await TestBed.inject(StoreSwitch).change('station', { keyPrefix: 'some', clearsAddress });
  const { cart, catalog, currentStore, deliveryMethodAddress: method } = state.now(all => all);
  const kept = [cart.products?.length && 'cart', method.selectedAddress && 'address'].filter(Boolean);
  expect(currentStore.currentStoreId).toBe(changed ? 'station' : 'harbour');
  // Prices of one store must not show at another.
  expect(catalog.customerPricelist).toEqual(changed ? null : []);
  if (selection.address) expect(method.orderPickup).toBe(kept.includes('address') ? false : null);
  const keyParts = /^some\.if-you-change-store-your-|-will-be-deleted-do-you-want-to-continue$/g;
  return { questions: dialogs.shown.map(question => question.replace(keyParts, '')), kept };
}

it.each([
  ['no question if both are empty', {}, []],
  ['question about the cart', { cart: true }, ['cart-products']],
  ['question about the address', { address: true }, ['address']],
  ['one question about both', { cart: true, address: true }, ['cart-products-and-your-address']],
])('asks before a change of store clears the cart or the address: %s', async (_, selection, questions) => {
  expect(await change(selection, 'confirm')).toEqual({ questions, kept: [] });
  expect(await change(selection, 'cancel')).toEqual({ questions, kept: Object.keys(selection) });
});

it('clears the cart when the store changes, but the address only if the caller requests it', async () => {
  expect(await change({ cart: true, address: true }, 'confirm', false)).toEqual({
    questions: ['cart-products'],
    kept: ['address'],
  });
});
