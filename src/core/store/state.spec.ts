import { EnvironmentInjector, createEnvironmentInjector, runInInjectionContext } from '@angular/core';
import { TestBed } from '@angular/core/testing';
import { provideStore } from '@ngrx/store';
import { delay } from 'es-toolkit';
import { SetCurrentStoreId, SetDeveloperMode, SetStores } from './app';
import { reducers } from './root';
import { injectState } from './state';

describe('injectState', () => {
  beforeEach(() => TestBed.configureTestingModule({ providers: [provideStore(reducers)] }));
  const state = () => TestBed.runInInjectionContext(injectState);

  it('lets a subscriber of `watch` dispatch an action and read the new state', async () => {
    const { watch, now, dispatch } = state();
    const received: unknown[] = [];
    watch(({ currentStore }) => currentStore.currentStoreId).subscribe(id => {
      dispatch(new SetDeveloperMode(id === 'harbour'));
      received.push([id, now(({ developerMode }) => developerMode.developerMode)]);
    });
    watch(({ stores }) => stores.stores).subscribe(stores => {
      if (stores) dispatch(new SetCurrentStoreId(stores[0].store_id));
    });
    dispatch(new SetStores([{ store_id: 'harbour' }]));
    await delay(0);
    expect(received).toEqual([
      [null, false],
      ['harbour', true],
    ]);
  });

  it('emits only changed values with `watch`, but the payload of every dispatched action with `each`', async () => {
    const { watch, each, dispatch } = state();
    const stores: unknown[] = [];
    const payloads: unknown[] = [];
    watch(({ stores }) => stores.stores).subscribe(value => stores.push(value));
    each(SetStores).subscribe(value => payloads.push(value));
    for (let i = 0; i < 2; i++) {
      dispatch(new SetStores([{ store_id: 'harbour' }]));
      await delay(0);
    }
    expect(stores).toEqual([null, [{ store_id: 'harbour' }]]);
    expect(payloads).toHaveLength(2);
  });

  it.each(['audit', 'debounce'])(
    'does not extend the delay of `watch` when unrelated values change: `%s`',
    async option => {
      vi.useFakeTimers();
      const { watch, dispatch } = state();
      const received: unknown[] = [];
      // Returns a new list at each change of the state, but with equal content.
      watch(({ currentStore }) => [currentStore.currentStoreId], { [option]: 100 }).subscribe(([id]) =>
        received.push(id),
      );
      await vi.advanceTimersByTimeAsync(200);
      dispatch(new SetCurrentStoreId('harbour'));
      for (let i = 0; i < 5; i++) {
        await vi.advanceTimersByTimeAsync(25);
        dispatch(new SetDeveloperMode(!(i % 2)));
      }
      expect(received).toEqual([null, 'harbour']);
      vi.useRealTimers();
    },
  );

  it('ends subscriptions when their owner is destroyed', async () => {
    const owner = createEnvironmentInjector([], TestBed.inject(EnvironmentInjector));
    const { each, dispatch } = runInInjectionContext(owner, injectState);
    const received: unknown[] = [];
    each(SetDeveloperMode).subscribe(value => received.push(value));
    owner.destroy();
    dispatch(new SetDeveloperMode(true));
    await delay(0);
    expect(received).toEqual([]);
  });

  it('returns the same shared signals to all callers', () => {
    const { currentStore, dispatch } = state();
    dispatch(new SetStores([{ store_id: 'harbour' }]), new SetCurrentStoreId('harbour'));
    expect(currentStore()).toEqual({ store_id: 'harbour' });
    expect(state().currentStore).toBe(currentStore);
  });
});
