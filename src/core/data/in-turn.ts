/**
 * Runs work in one window of the app at a time; the others wait for their turn. Where windows have no locks, or no
 * memory that they share, it runs at once.
 */
export async function inTurn<T>(name: string, work: () => Promise<T>): Promise<T> {
  if (!navigator.cookieEnabled || !('locks' in navigator)) return work();
  return await navigator.locks.request(name, work);
}
