import { TestBed } from '@angular/core/testing';
import { provideIonicAngular } from '@ionic/angular/provide';
import { provideStore } from '@ngrx/store';
import { provideTranslateService } from '@ngx-translate/core';
import type { CartProduct, Product } from '../core/records/product';
import { reducers } from '../core/store/root';
import { CartLineActions } from './cart-lines/cart-line-actions';
import { QuickAdd } from './cart-lines/quick-add';
import { ProductOpener } from './product-opener';
import { ProductTileComponent, type TileLook } from './product-tile';

const cola: Product = {
  product_id: 'cola',
  name: 'Cola',
  num_of_options: 1,
  availableTotal: true,
  product_categories_availability_check: true,
};
const line = { ...cola, cart_id: 'line', quantity: 2 };

const add = vi.fn(async () => {});
const open = vi.fn();

function show(product: Product, look: TileLook, inCart?: CartProduct) {
  TestBed.configureTestingModule({
    providers: [
      provideIonicAngular(),
      provideStore(reducers),
      provideTranslateService(),
      { provide: QuickAdd, useValue: { add } },
      { provide: ProductOpener, useValue: { open } },
    ],
  });
  const fixture = TestBed.createComponent(ProductTileComponent);
  const inputs = { product, look, context: { orderType: null, webp: false }, line: inCart, units: 2 };
  for (const [name, value] of Object.entries(inputs)) fixture.componentRef.setInput(name, value);
  fixture.detectChanges();
  return fixture.nativeElement as HTMLElement;
}

/** Returns the names of the enabled buttons on a card. */
const buttons = (tile: HTMLElement) =>
  [...tile.querySelectorAll('button')]
    .filter(button => !button.disabled && !button.ariaDisabled)
    .map(button => button.ariaLabel ?? button.textContent?.trim().split(/\s/)[0]);

const [plus, minus, plain] = ['ui.increase', 'ui.decrease', 'product-details.add'];

it.each<[string, Partial<Product>, Partial<CartProduct> | undefined, string[]]>([
  ['"add" for a product without choices', {}, undefined, [plain]],
  ['minus and plus for a product in the cart', {}, {}, [minus, plus]],
  ['"add" for a product in the cart with a fixed quantity', {}, { disable_qty: true }, [plain]],
  ['none for a sold-out product', { availableTotal: false }, undefined, []],
  ['only minus for a sold-out product in the cart', { availableTotal: false }, {}, [minus]],
  ['name and "add" for a product with several options', { num_of_options: 3 }, {}, ['Cola', plain]],
])('enables the buttons of a product card depending on the product and the cart: %s', (_, fields, inCart, offered) => {
  const tile = show({ ...cola, ...fields }, 'market', inCart && { ...line, ...inCart });
  expect(buttons(tile)).toEqual(offered);
  expect(tile.querySelector('.count')?.textContent).toBe(fields.num_of_options ? ' x2' : undefined);
});

it.each<[string, TileLook, number, { opened: number; added: number }]>([
  ['ordinary card', 'card', 1, { opened: 1, added: 0 }],
  ['card in a row that scrolls sideways', 'popular', 1, { opened: 1, added: 0 }],
  ['card with "add" button, nothing to choose', 'market', 1, { opened: 0, added: 0 }],
  ['card with "add" button, product with options', 'market', 2, { opened: 1, added: 0 }],
])(
  'opens the details after a tap on a product card, unless its "add" button is sufficient: %s',
  (_, look, num_of_options, outcome) => {
    open.mockClear();
    add.mockClear();
    show({ ...cola, num_of_options }, look).click();
    expect({ opened: open.mock.calls.length, added: add.mock.calls.length }).toEqual(outcome);
  },
);

it('ignores further taps on "add" while the product is loading, except for one after the customer has emptied the cart', async () => {
  const responses: (() => void)[] = [];
  add.mockReset().mockImplementation(() => new Promise(resolve => responses.push(resolve)));
  const addButton = show(cola, 'market').querySelector<HTMLElement>('.add')!;
  addButton.click();
  addButton.click();
  expect(add).toHaveBeenCalledTimes(1);

  TestBed.inject(CartLineActions).clearCount.set(1);
  addButton.click();
  responses[0]!();
  await Promise.resolve();
  addButton.click();
  expect(add).toHaveBeenCalledTimes(2);
});
