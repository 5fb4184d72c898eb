import { Observable } from 'rxjs';

interface Bridge {
  isNativePlatform: () => boolean;
  getPlatform: () => 'android' | 'ios';
}

/**
 * Returns the system of the phone app; null in browsers, even on a phone. The phone app defines `Capacitor` before any
 * script runs, so this needs no import.
 */
export function nativePlatform(): 'android' | 'ios' | null {
  const bridge = (window as { Capacitor?: Bridge }).Capacitor;
  return bridge?.isNativePlatform() ? bridge.getPlatform() : null;
}

/** Emits the events of a phone's plugin while there are subscribers; never emits in browsers. */
export const nativeEvent = <T>(listen: (emit: (event: T) => void) => Promise<{ remove(): Promise<void> }>) =>
  new Observable<T>(observer => {
    if (!nativePlatform()) return undefined;
    const addedListener = listen(event => observer.next(event));
    return () => void addedListener.then(listener => listener.remove());
  });

const deviceChecks = {
  android: () => /android|sink/i.test(navigator.userAgent),
  // Newer iPads identify as Macs, which have no touch screen.
  ios: () =>
    /iPhone|iPod|iPad/i.test(navigator.userAgent) || (/Macintosh/i.test(navigator.userAgent) && hasTouchScreen()),
};

const hasTouchScreen = () => matchMedia('(any-pointer: coarse)').matches;

/** Returns true on a phone or tablet with this system, both in the phone app and in the browser. */
export const runsOn = (device: keyof typeof deviceChecks) => nativePlatform() === device || deviceChecks[device]();
