import { delay } from 'es-toolkit';

/** Browsers may hand over the turn before they pass on what the window ahead has just saved. */
const storageEventDelay = 300;

/**
 * Runs work in one window of the app at a time; the others wait for their turn. Where windows have no locks, or no
 * memory that they share, it runs at once.
 */
export async function withLock<T>(name: string, work: () => Promise<T>): Promise<T> {
  if (!navigator.cookieEnabled || !('locks' in navigator)) return work();
  const { locks } = navigator;
  const runLater = () => locks.request(name, () => delay(storageEventDelay).then(work));
  return await locks.request(name, { ifAvailable: true }, lock => (lock ? work() : runLater()));
}
