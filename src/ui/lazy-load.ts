import { NEVER, Observable, defer, merge, retry, timer } from 'rxjs';

/**
 * Returns a function that loads on its first call and then returns the same result. A failure isn't cached: the next
 * call loads again.
 */
export function lazyOnce<T>(load: () => Promise<T>): () => Promise<T> {
  let loading: Promise<T> | undefined;
  return () =>
    (loading ??= load().catch((error: unknown) => {
      loading = undefined;
      throw error;
    }));
}

/** Loads until it succeeds, with growing delays. When `retryNow` emits, the next attempt starts at once. */
export const loadWithRetry = <T>(load: () => Promise<T>, retryNow: Observable<unknown> = NEVER) =>
  defer(load).pipe(retry({ delay: (_, failures) => merge(retryNow, timer(Math.min(2 ** failures, 30) * 1000)) }));

/**
 * Returns whether a newer version of the app has been deployed, so that files of the running version may be gone.
 * Returns false in phone apps, which are only updated at their start, and undefined without a connection.
 */
export async function isAppOutdated(): Promise<boolean | undefined> {
  const mainScriptOf = (page: Document) => page.querySelector('script[src^="main-"]')?.getAttribute('src');
  try {
    const response = await fetch(document.baseURI, { cache: 'no-cache', signal: AbortSignal.timeout(5000) });
    const newestScript = mainScriptOf(new DOMParser().parseFromString(await response.text(), 'text/html'));
    return newestScript ? newestScript !== mainScriptOf(document) : undefined;
  } catch {
    return undefined;
  }
}
