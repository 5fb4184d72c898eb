import { TestBed } from '@angular/core/testing';
import { provideTranslateService } from '@ngx-translate/core';
import type { Order } from '../core/records/order';
import type { Product } from '../core/records/product';
import { chosen, option } from '../products/options/samples';
import { OrderDetailsProductItemComponent } from './ordered-product';

const order: Order = { order_id: '7', store_id: 'harbour', timestamp: 1, status: 'complete' };

function textOf(fields: Partial<Product>): string {
  TestBed.configureTestingModule({ providers: [provideTranslateService()] });
  const fixture = TestBed.createComponent(OrderDetailsProductItemComponent);
  fixture.componentRef.setInput('order', order);
  fixture.componentRef.setInput('product', { product_id: 'pie', name: 'Pie', price: '4.50', ...fields });
  fixture.detectChanges();
  return fixture.nativeElement.textContent;
}

const withChoice = (fields: object): Partial<Product> => ({ options: [option('size', [chosen('big', fields)])] });

it.each<[string, Partial<Product>, boolean]>([
  ['product without `available`', {}, false],
  ['unavailable product', { available: false }, true],
  ['choice without `availableTotal`', withChoice({ availableTotal: undefined }), false],
  ['unavailable choice', withChoice({ availableTotal: false }), true],
])('calls only those products and choices of an order unavailable that are: %s', (_, fields, isUnavailable) => {
  expect(textOf(fields).includes('orders.not_available')).toBe(isUnavailable);
});

it.each([
  ['3.00', '3.00€'],
  ['0.00', '4.50€'],
])('shows the price of an ordered product with the special price %s: %s', (specialPrice, price) => {
  expect(textOf({ specialPrice })).toMatch(new RegExp(`${price}\\s*$`));
});
