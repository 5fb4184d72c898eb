import { TestBed } from '@angular/core/testing';
import { provideStore } from '@ngrx/store';
import { provideTranslateService } from '@ngx-translate/core';
import type { CartCustomOption } from '../../core/records/cart';
import type { CartProduct } from '../../core/records/product';
import { SetCurrentStoreId, SetStores } from '../../core/store/app';
import { AddUpdateCustomOptionSelection, SetCartProducts } from '../../core/store/cart';
import { reducers } from '../../core/store/root';
import { injectState } from '../../core/store/state';
import { answerDialogs } from '../../test-dialogs';
import { CartCustomOptionsComponent } from './custom-options';

const greeting: CartCustomOption = {
  timestamp: '1',
  type: 'text',
  active: true,
  choices: [{ timestamp: '2', price: 1 }],
};

it('keeps the new price of an extra if the customer types before the page shows it', async () => {
  TestBed.configureTestingModule({
    providers: [provideStore(reducers), provideTranslateService(), answerDialogs().providers],
  });
  const state = TestBed.runInInjectionContext(injectState);
  state.dispatch(
    new SetStores([{ store_id: 'harbour', cartCustomOptionsActive: true, cartCustomOptions: [greeting] }]),
    new SetCurrentStoreId('harbour'),
    new SetCartProducts([{ cart_id: '1', product_id: 'pie' } as CartProduct]),
    new AddUpdateCustomOptionSelection(greeting),
  );
  const fixture = TestBed.createComponent(CartCustomOptionsComponent);
  await fixture.whenStable();
  const input: HTMLInputElement = fixture.nativeElement.querySelector('input');

  state.dispatch(new AddUpdateCustomOptionSelection({ ...greeting, choices: [{ timestamp: '2', price: 2 }] }));
  input.value = 'Hello';
  input.dispatchEvent(new Event('input'));
  const [{ choices }] = state.now(all => all.cartCustomOptionsSelections.cartCustomOptionsSelections)!;
  expect(choices).toMatchObject([{ price: 2, text: 'Hello' }]);
});
