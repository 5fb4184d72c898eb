import { ChangeDetectionStrategy, Component, signal } from '@angular/core';
import { TestBed } from '@angular/core/testing';
import { CheckoutValidators, registerCheckoutValidator } from './checkout-validators';

@Component({ selector: 'app-doorbell', changeDetection: ChangeDetectionStrategy.OnPush, template: '' })
class DoorbellComponent {
  constructor() {
    registerCheckoutValidator('delivery-info', () => ({ errorMessages: ['no name'] }));
  }
}

@Component({
  imports: [DoorbellComponent],
  changeDetection: ChangeDetectionStrategy.OnPush,
  template: '@if (isDelivery()) {<app-doorbell />}',
})
class CartComponent {
  readonly isDelivery = signal(false);
}

it('validates a section of the cart even if Angular has not rendered it yet', async () => {
  const cart = TestBed.createComponent(CartComponent);
  await cart.whenStable();
  const validators = TestBed.inject(CheckoutValidators);
  expect(validators.results()).toEqual([]);
  cart.componentInstance.isDelivery.set(true);
  expect(validators.results()).toMatchObject([{ id: 'delivery-info', valid: false }]);
  cart.componentInstance.isDelivery.set(false);
  expect(validators.results()).toEqual([]);
});
