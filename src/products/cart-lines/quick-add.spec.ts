import { TestBed } from '@angular/core/testing';
import { Router } from '@angular/router';
import { provideIonicAngular } from '@ionic/angular/provide';
import { provideStore } from '@ngrx/store';
import { provideTranslateService } from '@ngx-translate/core';
import type { Product } from '../../core/records/product';
import { useSettings } from '../../core/settings';
import { SetCurrentStoreId } from '../../core/store/app';
import { reducers } from '../../core/store/root';
import { injectState } from '../../core/store/state';
import { option, product } from '../options/samples';
import { ProductLoader } from '../product-loader';
import { ProductOpener } from '../product-opener';
import { QuickAdd } from './quick-add';

const cola = product([], { product_id: 'cola', category_id: 'drinks', num_of_options: 1 });
const categories = [{ category_id: 'drinks', activeTotal: true, availableTotal: true, products: [cola] }];

it.each<[string, Product | undefined, { added: boolean; lines: number; opened: number }]>([
  ['puts a plain product into the cart', cola, { added: true, lines: 1, opened: 0 }],
  ['lets the customer choose', { ...cola, num_of_options: 2 }, { added: true, lines: 0, opened: 1 }],
  ['lets the customer see what is sold out', { ...cola, availableTotal: false }, { added: true, lines: 0, opened: 1 }],
  [
    'lets the customer fill what is required',
    { ...cola, options: [option('size', [], { is_require: true })] },
    { added: true, lines: 0, opened: 1 },
  ],
  ['answers when it failed', undefined, { added: false, lines: 0, opened: 0 }],
])('a tap on a card %s', async (_, details, outcome) => {
  useSettings({});
  const open = vi.fn();
  TestBed.configureTestingModule({
    providers: [
      provideIonicAngular(),
      provideStore(reducers),
      provideTranslateService(),
      { provide: ProductLoader, useValue: { load: async () => details && { details, categories } } },
      { provide: ProductOpener, useValue: { open } },
    ],
  });
  const state = TestBed.runInInjectionContext(injectState);
  const added = await TestBed.inject(QuickAdd).add(cola);
  const lines = state.now(({ cart }) => cart.products)?.length ?? 0;
  expect({ added, lines, opened: open.mock.calls.length }).toEqual(outcome);
  // Nobody asks them for a category while they are shopping.
  expect(state.now(({ catalog }) => catalog.hyperCategoriesSelectionModalOpened)).toBe(true);
});

it.each([
  ['store', () => TestBed.runInInjectionContext(injectState).dispatch(new SetCurrentStoreId('station'))],
  ['page', () => TestBed.inject(Router).navigateByUrl('/')],
])('forgets a product whose %s the customer has left by then', async (_, leave) => {
  let answer = () => {};
  const settled = new Promise<void>(resolve => (answer = resolve));
  const open = vi.fn();
  TestBed.configureTestingModule({
    providers: [
      provideIonicAngular(),
      provideStore(reducers),
      provideTranslateService(),
      { provide: ProductLoader, useValue: { load: () => settled.then(() => ({ details: cola, categories })) } },
      { provide: ProductOpener, useValue: { open } },
    ],
  });
  const state = TestBed.runInInjectionContext(injectState);
  state.dispatch(new SetCurrentStoreId('harbour'));
  const added = TestBed.inject(QuickAdd).add(cola);
  await leave();
  answer();
  expect([await added, state.now(({ cart }) => cart.products), open.mock.calls]).toEqual([false, null, []]);
});
