import { toSignal } from '@angular/core/rxjs-interop';
import { interval, map, startWith } from 'rxjs';

/** The time, told anew every few seconds: for whatever ends by itself while somebody looks at it. */
export const clock = interval(15_000).pipe(
  startWith(0),
  map(() => Date.now()),
);

export const injectClock = () => toSignal(clock, { requireSync: true });
