import { EnvironmentInjector, createEnvironmentInjector, runInInjectionContext } from '@angular/core';
import { TestBed } from '@angular/core/testing';
import { provideStore } from '@ngrx/store';
import { SetCurrentStoreId, SetDeveloperMode, SetStores } from './app';
import { reducers } from './root';
import { injectState } from './state';

const settled = () => new Promise(resolve => setTimeout(resolve));

describe('the state in a component or service', () => {
  beforeEach(() => TestBed.configureTestingModule({ providers: [provideStore(reducers)] }));
  const state = () => TestBed.runInInjectionContext(injectState);

  it('lets a watcher dispatch and read back, also when it was told by another one', async () => {
    const { watch, now, dispatch } = state();
    const read: unknown[] = [];
    watch(({ currentStore }) => currentStore.currentStoreId).subscribe(id => {
      dispatch(new SetDeveloperMode(id === 'harbour'));
      read.push([id, now(({ developerMode }) => developerMode.developerMode)]);
    });
    watch(({ stores }) => stores.stores).subscribe(stores => {
      if (stores) dispatch(new SetCurrentStoreId(stores[0].store_id));
    });
    dispatch(new SetStores([{ store_id: 'harbour' }]));
    await settled();
    expect(read).toEqual([
      [null, false],
      ['harbour', true],
    ]);
  });

  it('watches distinct values but tells of each dispatch', async () => {
    const { watch, each, dispatch } = state();
    const stores: unknown[] = [];
    const dispatched: unknown[] = [];
    watch(({ stores }) => stores.stores).subscribe(value => stores.push(value));
    each(SetStores).subscribe(value => dispatched.push(value));
    for (let i = 0; i < 2; i++) {
      dispatch(new SetStores([{ store_id: 'harbour' }]));
      await settled();
    }
    expect(stores).toEqual([null, [{ store_id: 'harbour' }]]);
    expect(dispatched).toHaveLength(2);
  });

  it.each(['audit', 'debounce'])('counts the wait of %s from the last change of what is watched', async delay => {
    vi.useFakeTimers();
    const { watch, dispatch } = state();
    const received: unknown[] = [];
    // A new list at each change of the state, equal by value.
    watch(({ currentStore }) => [currentStore.currentStoreId], { [delay]: 100 }).subscribe(([id]) => received.push(id));
    await vi.advanceTimersByTimeAsync(200);
    dispatch(new SetCurrentStoreId('harbour'));
    for (let i = 0; i < 5; i++) {
      await vi.advanceTimersByTimeAsync(25);
      dispatch(new SetDeveloperMode(!(i % 2)));
    }
    expect(received).toEqual([null, 'harbour']);
    vi.useRealTimers();
  });

  it('ends with its owner', async () => {
    const owner = createEnvironmentInjector([], TestBed.inject(EnvironmentInjector));
    const { each, dispatch } = runInInjectionContext(owner, injectState);
    const received: unknown[] = [];
    each(SetDeveloperMode).subscribe(value => received.push(value));
    owner.destroy();
    dispatch(new SetDeveloperMode(true));
    await settled();
    expect(received).toEqual([]);
  });

  it('shares the signals that every screen reads', () => {
    const { currentStore, dispatch } = state();
    dispatch(new SetStores([{ store_id: 'harbour' }]), new SetCurrentStoreId('harbour'));
    expect(currentStore()).toEqual({ store_id: 'harbour' });
    expect(state().currentStore).toBe(currentStore);
  });
});
