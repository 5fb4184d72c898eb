import { EMPTY, switchMap, timer } from 'rxjs';
import { SetLoginState } from './auth';
import { selectVisitor } from './selectors';
import { injectState } from './state';

/** For how long pages wait to hear who is there, in milliseconds. */
const patience = 5000;

/** Whatever keeps the word of who is there, a silent server or code that doesn't load: pages go on without it. */
export function limitWait() {
  const state = injectState();
  state
    .watch(now => selectVisitor(now) === 'unknown')
    .pipe(switchMap(waits => (waits ? timer(patience) : EMPTY)))
    .subscribe(() => state.dispatch(new SetLoginState('login_completed')));
}
