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
  template: '@if (delivered()) {<app-doorbell />}',
})
class CartComponent {
  readonly delivered = signal(false);
}

it('asks a section that has yet to be drawn', async () => {
  const cart = TestBed.createComponent(CartComponent);
  await cart.whenStable();
  const sections = TestBed.inject(CheckoutValidators);
  expect(sections.verdicts()).toEqual([]);
  cart.componentInstance.delivered.set(true);
  expect(sections.verdicts()).toMatchObject([{ id: 'delivery-info', valid: false }]);
  cart.componentInstance.delivered.set(false);
  expect(sections.verdicts()).toEqual([]);
});
