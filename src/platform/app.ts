import { Observable, filter, fromEvent, map, merge, of, startWith, switchMap } from 'rxjs';
import { phone } from './phone';

// A plugin is taken out of its module where it is called: handed on through a promise, it would be asked for its "then".

/** Identifier, version and build number of the phone app. */
export async function appInfo() {
  const { App } = await import('@capacitor/app');
  const { id, version, build } = await App.getInfo();
  return { id, version, build };
}

/** Only Android lets an app end itself. */
export async function exitApp() {
  if (phone() !== 'android') return;
  const { App } = await import('@capacitor/app');
  await App.exitApp();
}

const event = (name: 'pause' | 'resume') =>
  new Observable<unknown>(observer => {
    if (!phone()) {
      const turned = fromEvent(document, 'visibilitychange');
      return turned.pipe(filter(() => document.hidden === (name === 'pause'))).subscribe(observer);
    }
    const listening = import('@capacitor/app').then(({ App }) =>
      App.addListener(name as 'pause', () => observer.next(undefined)),
    );
    return () => void listening.then(listener => listener.remove());
  });

/** The phone app goes to the background; in a browser, its page goes out of sight. */
export const paused = event('pause');
/** It is looked at again. Phones may have cut its connections meanwhile without a word. */
export const resumed = event('resume');

/** For what is told to whoever looks: as long as nobody does, the other value stands in for it. */
export const whileSeen = <T>(source: Observable<T>, unseen: T) =>
  merge(paused.pipe(map(() => false)), resumed.pipe(map(() => true))).pipe(
    startWith(true),
    switchMap(seen => (seen ? source : of(unseen))),
  );
