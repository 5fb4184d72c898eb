import { EMPTY, switchMap, timer } from 'rxjs';
import { SetLoginLoading, SetLoginState } from '../../core/store/auth';
import { selectVisitor } from '../../core/store/selectors';
import { injectState } from '../../core/store/state';

/** Time that pages wait for the login state, in milliseconds. */
const maxWait = 5000;

/** Lets pages open without the login state if the server doesn't respond or `session.ts` fails to load. */
export function limitWait() {
  const state = injectState();
  state
    .watch(appState => selectVisitor(appState) === 'unknown')
    .pipe(switchMap(isWaiting => (isWaiting ? timer(maxWait) : EMPTY)))
    .subscribe(() => state.dispatch(new SetLoginState('login_completed'), new SetLoginLoading('not-loading')));
}
