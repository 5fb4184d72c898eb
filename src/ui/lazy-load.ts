import { NEVER, Observable, defer, merge, retry, timer } from 'rxjs';

/** For what is loaded on first use: what has come stays, a failure is forgotten, so that the next use asks again. */
export function lazyOnce<T>(load: () => Promise<T>): () => Promise<T> {
  let loading: Promise<T> | undefined;
  return () =>
    (loading ??= load().catch((error: unknown) => {
      loading = undefined;
      throw error;
    }));
}

/** For what is needed in any case: asked for again in growing steps, and whenever `again` says so. */
export const loadWithRetry = <T>(load: () => Promise<T>, again: Observable<unknown> = NEVER) =>
  defer(load).pipe(retry({ delay: (_, failures) => merge(again, timer(Math.min(2 ** failures, 30) * 1000)) }));

/**
 * A newer app has taken the place of the running one, whose files may be gone for good. Phones change theirs only when
 * they start. Undefined when nobody can tell, for want of a connection.
 */
export async function isReplaced(): Promise<boolean | undefined> {
  const startOf = (page: Document) => page.querySelector('script[src^="main-"]')?.getAttribute('src');
  try {
    const response = await fetch(document.baseURI, { cache: 'no-cache', signal: AbortSignal.timeout(5000) });
    const newest = startOf(new DOMParser().parseFromString(await response.text(), 'text/html'));
    return newest ? newest !== startOf(document) : undefined;
  } catch {
    return undefined;
  }
}
