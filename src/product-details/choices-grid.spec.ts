import { ChangeDetectionStrategy, Component, inject } from '@angular/core';
import { TestBed } from '@angular/core/testing';
import { provideStore } from '@ngrx/store';
import { provideTranslateService } from '@ngx-translate/core';
import { SetCurrentStoreId, SetStores } from '../core/store/app';
import { reducers } from '../core/store/root';
import { injectState } from '../core/store/state';
import { selectedChoices } from '../products/options/choices';
import { choice, chosen, option, product } from '../products/options/samples';
import { ProductLoader } from '../products/product-loader';
import { answerDialogs } from '../test-dialogs';
import { ChoicesGridComponent } from './choices-grid';
import { ProductComposer } from './product-composer';

const size = option('size', [choice('small'), choice('large')], { type: 'radio' });
const salad = option('salad', [chosen('tomato'), chosen('onion'), choice('olives')], { quantityInChoices: true });

/** Shows each option twice, like a set menu and its product whose options have the same ids. */
@Component({
  selector: 'app-two-products',
  imports: [ChoicesGridComponent],
  changeDetection: ChangeDetectionStrategy.OnPush,
  template: `
    @for (option of [...composer.options(), ...composer.options()]; track $index) {
      <app-choices-grid [option]="option" />
    }
  `,
})
class TwoProductsComponent {
  readonly composer = inject(ProductComposer);
}

async function show() {
  const load = async () => ({ details: product([size, salad]), categories: [] });
  TestBed.configureTestingModule({
    providers: [
      provideStore(reducers),
      provideTranslateService(),
      answerDialogs().providers,
      ProductComposer,
      { provide: ProductLoader, useValue: { load } },
    ],
  });
  const state = TestBed.runInInjectionContext(injectState);
  state.dispatch(new SetStores([{ store_id: 'grill' }]), new SetCurrentStoreId('grill'));
  const composer = TestBed.inject(ProductComposer);
  await composer.open('pizza');
  const fixture = TestBed.createComponent(TwoProductsComponent);
  await fixture.whenStable();
  const page: HTMLElement = fixture.nativeElement;
  const inputs = (name: string) =>
    [...page.querySelectorAll('label')]
      .filter(label => label.textContent.trim() === name)
      .map(label => label.querySelector('input')!);
  return { composer, fixture, page, inputs };
}

it('applies every tap on a choice, even if the next one comes before the page is updated', async () => {
  const { composer, fixture, page, inputs } = await show();
  const tap = (...names: string[]) => names.forEach(name => inputs(name)[0].click());
  const choices = () =>
    composer
      .options()
      .flatMap(selectedChoices)
      .map(({ title, quantity }) => `${quantity} ${title}`);
  tap('tomato', 'onion', 'olives');
  expect(choices()).toEqual(['1 olives']);
  await fixture.whenStable();
  const plus = page.querySelector<HTMLElement>('app-quantity button:last-of-type')!;
  for (let taps = 0; taps < 3; taps++) plus.click();
  tap('small', 'large', 'small');
  expect(choices()).toEqual(['1 small', '4 olives']);
});

it('keeps a radio choice ticked if an option of another open product has the same id', async () => {
  const { fixture, inputs } = await show();
  inputs('large')[0].click();
  await fixture.whenStable();
  expect(inputs('large').map(input => input.checked)).toEqual([true, true]);
});
