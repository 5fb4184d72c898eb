import { Observable } from 'rxjs';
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
  new Observable<void>(observer => {
    if (!phone()) return undefined;
    const listening = import('@capacitor/app').then(({ App }) =>
      App.addListener(name as 'pause', () => observer.next()),
    );
    return () => void listening.then(listener => listener.remove());
  });

/** The phone app goes to the background; never in a browser. */
export const paused = event('pause');
/** The phone app comes back; never in a browser. */
export const resumed = event('resume');
