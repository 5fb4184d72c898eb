/**
 * Returns `undefined` if the browser refuses cookies. In a frame of another site, `cookieEnabled` can be true although
 * the browser blocks third-party cookies. Reading `localStorage` then throws an error.
 */
export function availableStorage(name: 'localStorage' | 'sessionStorage'): Storage | undefined {
  try {
    return navigator.cookieEnabled ? window[name] : undefined;
  } catch {
    return undefined;
  }
}
