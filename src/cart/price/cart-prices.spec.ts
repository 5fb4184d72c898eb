import { TestBed } from '@angular/core/testing';
import { provideIonicAngular } from '@ionic/angular/provide';
import { provideStore } from '@ngrx/store';
import { provideTranslateService } from '@ngx-translate/core';
import type { CartPrices } from '../../core/records/cart';
import { SetCartPrices } from '../../core/store/cart';
import { CheckoutValidators } from '../../core/store/checkout-validators';
import { reducers } from '../../core/store/root';
import { injectState } from '../../core/store/state';
import { CartPricesComponent } from './cart-prices';

it('stops the checkout of an order below the minimum with an error that names the missing amount', () => {
  TestBed.configureTestingModule({
    providers: [provideStore(reducers), provideTranslateService(), provideIonicAngular()],
  });
  const state = TestBed.runInInjectionContext(injectState);
  TestBed.createComponent(CartPricesComponent);
  const validate = (amountToMinimumOrder: string | null) => {
    state.dispatch(new SetCartPrices({ amountToMinimumOrder } as CartPrices));
    return TestBed.inject(CheckoutValidators).results();
  };
  const id = 'cart-prices';
  const [you, reach] = ['you-need', 'in-order-to-reach-the-min-order'].map(
    key => `cart.cart-components.cart-list.${key}`,
  );
  expect(validate('3.50')).toEqual([{ id, valid: false, errorMessages: [`${you} 3.50€ ${reach}`] }]);
  expect(validate(null)).toEqual([{ id, valid: true, errorMessages: [] }]);
});
