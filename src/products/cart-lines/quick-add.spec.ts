import { TestBed } from '@angular/core/testing';
import { Router } from '@angular/router';
import { provideIonicAngular } from '@ionic/angular/provide';
import { provideStore } from '@ngrx/store';
import { provideTranslateService } from '@ngx-translate/core';
import type { Product } from '../../core/records/product';
import { SetCurrentStoreId } from '../../core/store/app';
import { reducers } from '../../core/store/root';
import { injectState } from '../../core/store/state';
import { answerDialogs } from '../../test-dialogs';
import { option, product } from '../options/samples';
import { ProductLoader } from '../product-loader';
import { ProductOpener } from '../product-opener';
import { CartLineActions } from './cart-line-actions';
import { QuickAdd } from './quick-add';

const cola = product([], { product_id: 'cola', category_id: 'drinks', num_of_options: 1 });
const categories = [{ category_id: 'drinks', activeTotal: true, availableTotal: true, products: [cola] }];

/** Configures the test bed with a loader of products. Returns the mock that opens a product's details. */
function provideProduct(load: () => Promise<unknown>) {
  const open = vi.fn();
  TestBed.configureTestingModule({
    providers: [
      provideIonicAngular(),
      provideStore(reducers),
      provideTranslateService(),
      { provide: ProductLoader, useValue: { load } },
      { provide: ProductOpener, useValue: { open } },
      ...answerDialogs({ role: 'confirm' }).providers,
    ],
  });
  return open;
}

it.each<[string, Product | undefined, { lines: number; opened: number }]>([
  ['added if it has no options', cola, { lines: 1, opened: 0 }],
  ['details if it has options', { ...cola, num_of_options: 2 }, { lines: 0, opened: 1 }],
  ['details if it is sold out', { ...cola, availableTotal: false }, { lines: 0, opened: 1 }],
  [
    'details if a choice is required',
    { ...cola, options: [option('size', [], { is_require: true })] },
    { lines: 0, opened: 1 },
  ],
  ['neither if it fails to load', undefined, { lines: 0, opened: 0 }],
])('after a tap on "add", adds the product to the cart or opens its details: %s', async (_, details, outcome) => {
  const open = provideProduct(async () => details && { details, categories });
  const state = TestBed.runInInjectionContext(injectState);
  await TestBed.inject(QuickAdd).add(cola);
  const lines = state.now(({ cart }) => cart.products)?.length ?? 0;
  expect({ lines, opened: open.mock.calls.length }).toEqual(outcome);
  // The popup to choose a category counts as already opened, so it won't appear.
  expect(state.now(({ catalog }) => catalog.hyperCategoriesSelectionModalOpened)).toBe(true);
});

const changeStore = () => TestBed.runInInjectionContext(injectState).dispatch(new SetCurrentStoreId('station'));
const changePage = () => TestBed.inject(Router).navigateByUrl('/');
const emptyCart = () => TestBed.inject(CartLineActions).confirmClear();

it.each<[string, Product, () => unknown, { lines: number }]>([
  ['left the page, product without options is added', cola, changePage, { lines: 1 }],
  ['left the page, product with options is not added', { ...cola, num_of_options: 2 }, changePage, { lines: 0 }],
  ['left the store, product is not added', cola, changeStore, { lines: 0 }],
  ['emptied the cart, product is not added', cola, emptyCart, { lines: 0 }],
])(
  'opens no details if the customer leaves the page or store, or empties the cart, while the product to add is loading: %s',
  async (_, details, change, outcome) => {
    let respond = () => {};
    const settled = new Promise<void>(resolve => (respond = resolve));
    const open = provideProduct(() => settled.then(() => ({ details, categories })));
    const state = TestBed.runInInjectionContext(injectState);
    state.dispatch(new SetCurrentStoreId('harbour'));
    const added = TestBed.inject(QuickAdd).add(details);
    await change();
    respond();
    await added;
    expect({ lines: state.now(({ cart }) => cart.products)?.length ?? 0 }).toEqual(outcome);
    expect(open).not.toHaveBeenCalled();
  },
);
