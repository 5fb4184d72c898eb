import { DestroyRef, InjectionToken, Signal, inject, untracked } from '@angular/core';
import { takeUntilDestroyed } from '@angular/core/rxjs-interop';
import { Action, ScannedActionsSubject, Store } from '@ngrx/store';
import { isEqual } from 'es-toolkit';
import {
  Observable,
  asapScheduler,
  auditTime,
  debounceTime,
  distinctUntilChanged,
  filter,
  firstValueFrom,
  map,
  observeOn,
} from 'rxjs';
import type { AppState } from './root';
import {
  type Visitor,
  selectCurrentStore,
  selectGroup,
  selectLanguage,
  selectOrderType,
  selectVisitor,
} from './selectors';
import type { ActionClass } from './slice';

type Selector<T> = (state: AppState) => T;

/** Signals that nearly every screen reads, created once and shared. */
const SharedSignals = new InjectionToken('SharedSignals', {
  factory: () => {
    const store = inject<Store<AppState>>(Store);
    const select = <T>(pick: Selector<T>) => store.selectSignal(pick, { equal: isEqual });
    return {
      currentStore: select(selectCurrentStore),
      orderType: select(selectOrderType),
      visitor: select(selectVisitor),
      group: select(selectGroup),
      /** True if the group's customers book services instead of ordering products. */
      isBookingApp: select(state => !!state.groupApp.groupApp?.active_reservation_app),
      user: select(state => state.auth.user),
      language: select(selectLanguage),
      isDark: select(state => state.groupApp.selectedTheme === 'dark'),
    };
  },
});

/** Returns access to the state. Subscriptions end with the component or service that called `injectState()`. */
export function injectState() {
  const store = inject<Store<AppState>>(Store);
  const actions: Observable<Action> = inject(ScannedActionsSubject);
  const destroyRef = inject(DestroyRef);
  const currentState = store.selectSignal(state => state);
  // Emits one microtask later, when the store has finished its update. Subscribers can then dispatch an action and read
  // the new state at once.
  const afterDispatch = <T>(stream: Observable<T>) => stream.pipe(observeOn(asapScheduler));

  return {
    ...inject(SharedSignals),

    /** Returns a signal, which changes only if the new value differs from the old one (`isEqual`). */
    select: <T>(pick: Selector<T>): Signal<T> => store.selectSignal(pick, { equal: isEqual }),

    /** Returns the current value. Inside `computed` or a template, it is not tracked. */
    now: <T>(pick: Selector<T>): T => untracked(() => pick(currentState())),

    /** Emits the current value, then each different one. `audit` and `debounce` are delays as in RxJS. */
    watch: <T>(pick: Selector<T>, { audit = 0, debounce = 0 } = {}): Observable<T> => {
      // Ignores equal values before the delays, too. Otherwise, every change of the state would restart the delay.
      let values = afterDispatch(store.select(pick)).pipe(distinctUntilChanged(isEqual));
      if (audit) values = values.pipe(auditTime(audit));
      if (debounce) values = values.pipe(debounceTime(debounce));
      return values.pipe(distinctUntilChanged(isEqual), takeUntilDestroyed(destroyRef));
    },

    /**
     * Resolves once the login state is known. Await it before you treat somebody as a guest: `user()` is also null
     * while a customer's record is loading.
     */
    visitorReady: (): Promise<Visitor> =>
      firstValueFrom(afterDispatch(store.select(selectVisitor)).pipe(filter(visitor => visitor !== 'unknown'))),

    /** Emits the payload of every later dispatch of the action, even if it equals the previous one. */
    each: <P>(actionClass: ActionClass<P>): Observable<P> =>
      afterDispatch(actions).pipe(
        filter(action => action.type === actionClass.type),
        map(action => (action as Action & { payload: P }).payload),
        takeUntilDestroyed(destroyRef),
      ),

    dispatch: (...newActions: Action[]) => newActions.forEach(action => store.dispatch(action)),
  };
}
