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

/** Shows the option in the cart. The page isn't updated until the test waits. */
async function show(option: CartCustomOption) {
  TestBed.configureTestingModule({
    providers: [provideStore(reducers), provideTranslateService(), answerDialogs().providers],
  });
  const state = TestBed.runInInjectionContext(injectState);
  state.dispatch(
    new SetStores([{ store_id: 'harbour', cartCustomOptionsActive: true, cartCustomOptions: [option] }]),
    new SetCurrentStoreId('harbour'),
    new SetCartProducts([{ cart_id: '1', product_id: 'pie' } as CartProduct]),
    new AddUpdateCustomOptionSelection(option),
  );
  const fixture = TestBed.createComponent(CartCustomOptionsComponent);
  await fixture.whenStable();
  const page: HTMLElement = fixture.nativeElement;
  const choices = () => state.now(all => all.cartCustomOptionsSelections.cartCustomOptionsSelections)![0].choices;
  return { state, page, choices };
}

it('keeps the new price of an extra if the customer types before the page shows it', async () => {
  const { state, page, choices } = await show(greeting);
  const input = page.querySelector('input')!;
  state.dispatch(new AddUpdateCustomOptionSelection({ ...greeting, choices: [{ timestamp: '2', price: 2 }] }));
  input.value = 'Hello';
  input.dispatchEvent(new Event('input'));
  expect(choices()).toMatchObject([{ price: 2, text: 'Hello' }]);
});

it('counts every tap on plus, even if the next one comes before the page is updated', async () => {
  const { page, choices } = await show({ ...greeting, type: 'checkbox', qtyEnabled: true });
  const plus = page.querySelector<HTMLElement>('app-quantity button:last-of-type')!;
  for (let taps = 0; taps < 3; taps++) plus.click();
  expect(choices()).toMatchObject([{ qty: 3 }]);
});

it('selects the radio button tapped last, even if the page still shows it as selected', async () => {
  const radioButtons = [{ timestamp: '2', selected: true }, { timestamp: '3' }];
  const { page, choices } = await show({ ...greeting, type: 'radio', choices: radioButtons });
  const [first, second] = page.querySelectorAll('input');
  second.click();
  first.click();
  expect(choices()).toMatchObject([{ selected: true }, { selected: false }]);
});
