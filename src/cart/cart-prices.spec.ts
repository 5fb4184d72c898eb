import { TestBed } from '@angular/core/testing';
import { provideIonicAngular } from '@ionic/angular/provide';
import { provideStore } from '@ngrx/store';
import { provideTranslateService } from '@ngx-translate/core';
import type { CartPrices } from '../core/records/cart';
import { useSettings } from '../core/settings';
import { SetCartPrices } from '../core/store/cart';
import { ClearCompleteOrderValidation, SetCompleteOrderValidation } from '../core/store/checkout';
import { reducers } from '../core/store/root';
import { injectState } from '../core/store/state';
import { CartPricesComponent } from './cart-prices';

it('answers each pass of the checkout with what is missing to the minimum order', async () => {
  useSettings({});
  TestBed.configureTestingModule({
    providers: [provideStore(reducers), provideTranslateService(), provideIonicAngular()],
  });
  const state = TestBed.runInInjectionContext(injectState);
  const fixture = TestBed.createComponent(CartPricesComponent);
  const pass = async (lastValidTimestamp: number, amountToMinimumOrder: string | null) => {
    state.dispatch(new SetCartPrices({ amountToMinimumOrder } as CartPrices));
    state.dispatch(
      new ClearCompleteOrderValidation(),
      new SetCompleteOrderValidation({ lastValidTimestamp, completeOrderValidations: [] }),
    );
    await fixture.whenStable();
    return state.now(({ completeOrderValidation }) => completeOrderValidation.completeOrderValidations);
  };
  const id = 'cart-prices';
  const [you, reach] = ['you-need', 'in-order-to-reach-the-min-order'].map(
    key => `cart.cart-components.cart-list.${key}`,
  );
  expect(await pass(1, '3.50')).toEqual([{ id, valid: false, errorMessages: [`${you} 3.50€ ${reach}`] }]);
  expect(await pass(2, null)).toEqual([{ id, valid: true, errorMessages: [] }]);
});
