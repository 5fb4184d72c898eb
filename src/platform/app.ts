import { Observable, defer, filter, fromEvent, map, merge, of, startWith, switchMap } from 'rxjs';
import { nativePlatform, phoneEvent } from './native-platform';

// A plugin is taken out of its module where it is called: a promise that hands it on would ask it for a `then`.

/** Identifier, version and build number of the phone app. */
export async function appInfo() {
  const { App } = await import('@capacitor/app');
  const { id, version, build } = await App.getInfo();
  return { id, version, build };
}

/** Only Android lets an app end itself. */
export async function exitApp() {
  if (nativePlatform() !== 'android') return;
  const { App } = await import('@capacitor/app');
  await App.exitApp();
}

const appEvent = (name: 'pause' | 'resume') =>
  defer(() => {
    if (!nativePlatform())
      return fromEvent(document, 'visibilitychange').pipe(filter(() => document.hidden === (name === 'pause')));
    return phoneEvent<void>(async emit => {
      const { App } = await import('@capacitor/app');
      return App.addListener(name as 'pause', emit);
    });
  });

/** The phone app goes to the background; in a browser, its page goes out of sight. */
export const paused = appEvent('pause');
/** The customer looks at the app again. The phone may have cut its connections meanwhile without telling it. */
export const resumed = appEvent('resume');

/** The value while the customer looks at the app, `unseen` while they don't. */
export const whileSeen = <T>(source: Observable<T>, unseen: T) =>
  merge(paused.pipe(map(() => false)), resumed.pipe(map(() => true))).pipe(
    startWith(true),
    switchMap(seen => (seen ? source : of(unseen))),
  );
