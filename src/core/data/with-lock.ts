import { delay } from 'es-toolkit';
import { availableStorage } from './available-storage';

/**
 * Milliseconds to wait after another window has released the lock. Without the delay, this window might not see yet
 * what the other window has saved.
 */
const storageEventDelay = 300;

/**
 * Runs `work` in one window of the app at a time: other windows wait for the lock. Runs it immediately if the browser
 * has no locks or refuses cookies.
 */
export async function withLock<T>(name: string, work: () => Promise<T>): Promise<T> {
  if (!availableStorage('localStorage') || !('locks' in navigator)) return work();
  const { locks } = navigator;
  const runLater = () => locks.request(name, () => delay(storageEventDelay).then(work));
  return await locks.request(name, { ifAvailable: true }, lock => (lock ? work() : runLater()));
}
