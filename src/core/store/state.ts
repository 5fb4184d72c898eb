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

/** What nearly every screen reads is worked out once for all of them. */
const SharedSignals = new InjectionToken('SharedSignals', {
  factory: () => {
    const store = inject<Store<AppState>>(Store);
    const select = <T>(pick: Selector<T>) => store.selectSignal(pick, { equal: isEqual });
    return {
      currentStore: select(selectCurrentStore),
      orderType: select(selectOrderType),
      visitor: select(selectVisitor),
      group: select(selectGroup),
      /** The group takes bookings in place of orders. */
      isBookingApp: select(state => !!state.groupApp.groupApp?.active_reservation_app),
      user: select(state => state.auth.user),
      language: select(selectLanguage),
      /** The customer sees the app in its dark colours. */
      isDark: select(state => state.groupApp.selectedTheme === 'dark'),
    };
  },
});

/** The state as one component or service sees it: what it watches ends with it. */
export function injectState() {
  const store = inject<Store<AppState>>(Store);
  const actions: Observable<Action> = inject(ScannedActionsSubject);
  const owner = inject(DestroyRef);
  const currentState = store.selectSignal(state => state);
  // A microtask later the store is at rest: a handler may dispatch and read back.
  const afterDispatch = <T>(stream: Observable<T>) => stream.pipe(observeOn(asapScheduler));

  return {
    ...inject(SharedSignals),

    /** A signal for templates and `computed`, equal by value. */
    select: <T>(pick: Selector<T>): Signal<T> => store.selectSignal(pick, { equal: isEqual }),

    /** The value at this moment. */
    now: <T>(pick: Selector<T>): T => untracked(() => pick(currentState())),

    /** Distinct values, the present one first. `audit` takes the latest after a wait, `debounce` waits for quiet. */
    watch: <T>(pick: Selector<T>, { audit = 0, debounce = 0 } = {}): Observable<T> => {
      // Before the wait as well: it counts from the last change of this value, however busy the rest of the state is.
      let values = afterDispatch(store.select(pick)).pipe(distinctUntilChanged(isEqual));
      if (audit) values = values.pipe(auditTime(audit));
      if (debounce) values = values.pipe(debounceTime(debounce));
      return values.pipe(distinctUntilChanged(isEqual), takeUntilDestroyed(owner));
    },

    /**
     * Who is there, once that is known. Wait for this before anything is decided for a customer or a guest: while the
     * record hasn't come yet, a customer looks like a guest.
     */
    visitorReady: (): Promise<Visitor> =>
      firstValueFrom(afterDispatch(store.select(selectVisitor)).pipe(filter(visitor => visitor !== 'unknown'))),

    /** Every dispatch of a kind from now on, equal payloads too. */
    each: <P>(actionClass: ActionClass<P>): Observable<P> =>
      afterDispatch(actions).pipe(
        filter(action => action.type === actionClass.type),
        map(action => (action as Action & { payload: P }).payload),
        takeUntilDestroyed(owner),
      ),

    dispatch: (...newActions: Action[]) => newActions.forEach(action => store.dispatch(action)),
  };
}
