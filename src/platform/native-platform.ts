import { Observable } from 'rxjs';

interface Bridge {
  isNativePlatform: () => boolean;
  getPlatform: () => 'android' | 'ios';
}

/**
 * The system around the phone app; null in a browser, on a phone too.
 * The phone app puts its bridge into the page before any script runs, so nothing has to be loaded to know.
 */
export function nativePlatform(): 'android' | 'ios' | null {
  const bridge = (window as { Capacitor?: Bridge }).Capacitor;
  return bridge?.isNativePlatform() ? bridge.getPlatform() : null;
}

/** What a plugin of the phone tells, for as long as somebody listens; nothing in a browser. */
export const phoneEvent = <T>(listen: (emit: (event: T) => void) => Promise<{ remove(): Promise<void> }>) =>
  new Observable<T>(observer => {
    if (!nativePlatform()) return undefined;
    const listening = listen(event => observer.next(event));
    return () => void listening.then(listener => listener.remove());
  });

const devices = {
  android: () => /android|sink/i.test(navigator.userAgent),
  // Newer iPads call themselves Macs, which have no touch screens.
  ios: () =>
    /iPhone|iPod|iPad/i.test(navigator.userAgent) || (/Macintosh/i.test(navigator.userAgent) && hasTouchScreen()),
};

const hasTouchScreen = () => matchMedia('(any-pointer: coarse)').matches;

/** Which kind of phone or tablet this is, in its browser too. */
export const runsOn = (device: keyof typeof devices) => nativePlatform() === device || devices[device]();
