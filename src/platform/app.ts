import { Observable, defer, filter, fromEvent, map, merge, of, startWith, switchMap } from 'rxjs';
import { nativePlatform, nativeEvent } from './native-platform';

// Each function imports its plugin itself. A shared async function can't return a plugin, because the promise would
// call the plugin's `then` method.

export async function appInfo() {
  const { App } = await import('@capacitor/app');
  const { id, version, build } = await App.getInfo();
  return { id, version, build };
}

/** Closes the app, which only Android allows. */
export async function exitApp() {
  if (nativePlatform() !== 'android') return;
  const { App } = await import('@capacitor/app');
  await App.exitApp();
}

const appEvent = (name: 'pause' | 'resume') =>
  defer(() => {
    if (!nativePlatform())
      return fromEvent(document, 'visibilitychange').pipe(filter(() => document.hidden === (name === 'pause')));
    return nativeEvent<void>(async emit => {
      const { App } = await import('@capacitor/app');
      return App.addListener(name as 'pause', emit);
    });
  });

/** Emits when the phone app goes to the background or the browser tab is hidden. */
export const paused = appEvent('pause');
/** Emits when the app is visible again. The phone may have closed its connections meanwhile without an event. */
export const resumed = appEvent('resume');

/** Emits the values of `source` while the app is visible, and `hiddenValue` while it isn't. */
export const whileVisible = <T>(source: Observable<T>, hiddenValue: T) =>
  merge(paused.pipe(map(() => false)), resumed.pipe(map(() => true))).pipe(
    startWith(!document.hidden),
    switchMap(isVisible => (isVisible ? source : of(hiddenValue))),
  );
