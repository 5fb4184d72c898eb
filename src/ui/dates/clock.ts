import { toSignal } from '@angular/core/rxjs-interop';
import { interval, map, startWith } from 'rxjs';
import { serverTime } from '../../core/server-time';

/** The time, as servers know it, told anew every few seconds: for whatever ends by itself while somebody looks at it. */
export const clock = interval(15_000).pipe(startWith(0), map(serverTime));

export const injectClock = () => toSignal(clock, { requireSync: true });
