interface Bridge {
  isNativePlatform: () => boolean;
  getPlatform: () => 'android' | 'ios';
}

/**
 * The system around the phone app; null in a browser, on a phone too.
 * The phone app puts its bridge into the page before any script runs, so nothing has to be loaded to know.
 */
export function phone(): 'android' | 'ios' | null {
  const bridge = (window as { Capacitor?: Bridge }).Capacitor;
  return bridge?.isNativePlatform() ? bridge.getPlatform() : null;
}
