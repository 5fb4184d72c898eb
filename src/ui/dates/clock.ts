import { toSignal } from '@angular/core/rxjs-interop';
import { interval, map, startWith } from 'rxjs';
import { serverTime } from '../../core/server-time';

/** Emits the server time every 15 seconds, to update content that depends on the current time. */
export const clock = interval(15_000).pipe(startWith(0), map(serverTime));

export const injectClock = () => toSignal(clock, { requireSync: true });
