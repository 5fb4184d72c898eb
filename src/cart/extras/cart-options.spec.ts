import { TestBed } from '@angular/core/testing';
import { provideStore } from '@ngrx/store';
import { delay } from 'es-toolkit';
import { LocalStorage } from '../../core/data/local-storage';
import type { CartCustomOption } from '../../core/records/cart';
import { SetCurrentStoreId, SetStores } from '../../core/store/app';
import { AddUpdateCustomOptionSelection } from '../../core/store/cart';
import { reducers } from '../../core/store/root';
import { injectState } from '../../core/store/state';
import { withSavedChoices } from '../../ordering/saved-cart/saved-options';
import { CartOptions } from './cart-options';

const wrapping: CartCustomOption = {
  timestamp: '1',
  type: 'checkbox',
  active: true,
  choices: [{ timestamp: '2', selected: true }, { timestamp: '3' }],
};
const outOfHours = {
  enableShowPeriod: true,
  start_timestamp: '2026-01-01T22:00Z',
  stop_timestamp: '2026-01-01T22:00Z',
};
const withSelection = (option: CartCustomOption, selected: boolean[]): CartCustomOption => ({
  ...option,
  choices: option.choices?.map((choice, i) => ({ ...choice, selected: selected[i] })),
});

it.each<[string, CartCustomOption, boolean[] | undefined, boolean[]]>([
  ['defaults if the customer changed nothing', wrapping, undefined, [true, false]],
  ['changed choices', wrapping, [false, true], [false, true]],
  [
    'defaults if the extra was not available for the order',
    { ...wrapping, pickupOnly: true },
    undefined,
    [true, false],
  ],
  [
    'defaults if the choice was not available at the time of the last visit',
    { ...wrapping, choices: [{ ...wrapping.choices![0], ...outOfHours }] },
    undefined,
    [true],
  ],
])(
  'restores changed choices of an extra at the next start of the app, or else the store’s defaults: %s',
  async (_, option, chosen, expected) => {
    TestBed.configureTestingModule({ providers: [provideStore(reducers)] });
    const state = TestBed.runInInjectionContext(injectState);
    const store = { store_id: 'harbour', cartCustomOptionsActive: true, cartCustomOptions: [option] };
    state.dispatch(
      new SetStores([store]),
      new SetCurrentStoreId('harbour'),
      new AddUpdateCustomOptionSelection(option),
    );
    TestBed.inject(CartOptions).startListening();
    await delay(0);
    if (chosen) state.dispatch(new AddUpdateCustomOptionSelection(withSelection(option, chosen)));
    await delay(0);
    const [{ choices }] = withSavedChoices([option], TestBed.inject(LocalStorage).read('cartCustomOptions'));
    expect(choices?.map(choice => !!choice.selected)).toEqual(expected);
  },
);
