export interface RequestOptions {
  /** A record goes as JSON, a text as it is. */
  body?: unknown;
  /** Content type of a record. */
  type?: string;
  /** The customer's, sent as the whole `Authorization` value. */
  token?: string | null;
  /** Bound of one attempt; 0 or none leaves it to the network. */
  seconds?: number;
  /** Further attempts, each at once after a failed one. */
  retries?: number;
  /** How far the browser may answer out of its cache. */
  cache?: RequestCache;
  /** Abandons the request, which then rejects with the signal's reason. */
  signal?: AbortSignal;
}

/** How files are asked for that the app cannot do without. A browser that has one asks whether it still holds. */
export const fileLimits = { seconds: 10, retries: 2, cache: 'no-cache' } as const;
/** A catalog may be large. */
export const catalogLimits = { ...fileLimits, seconds: 20 };

/** The last attempt failed. The status is the server's, 0 when it gave none in time. */
export class RequestError extends Error {
  override readonly name = 'RequestError';

  constructor(
    readonly status: number,
    source: string,
    options?: ErrorOptions,
  ) {
    super(`Request failed: ${source} (status ${status})`, options);
  }

  /** The token is refused. */
  get unauthorized() {
    return this.status === 401;
  }
}

const prefetched = new Map<string, { response: Promise<unknown>; requestedAt: number }>();
/** Milliseconds for which an answer that was asked for ahead is as good as a fresh one. */
const prefetchLifetime = 30_000;

/** Asks for a file before the code that wants it has arrived: the first `request` for it takes the answer. */
export function prefetch<T>(url: string, options: RequestOptions = fileLimits): Promise<T> {
  const response = request<T>('GET', url, options);
  // The request that takes this answer hears of a failure.
  response.catch(() => undefined);
  prefetched.set(url, { response, requestedAt: performance.now() });
  return response;
}

/** The one frame of all requests: gives the JSON of the reply; an empty one counts as a failure. */
export async function request<T>(method: 'GET' | 'POST', url: string, options: RequestOptions = {}): Promise<T> {
  const prefetch = prefetched.get(url);
  prefetched.delete(url);
  if (prefetch && performance.now() - prefetch.requestedAt < prefetchLifetime) return prefetch.response as Promise<T>;
  const { signal, cache, retries = 0 } = options;
  const init = { method, cache, credentials: 'omit', ...requestContent(options) } as const;
  signal?.throwIfAborted();
  for (let remainingRetries = retries; ; remainingRetries--) {
    try {
      return await attempt<T>(url, init, options);
    } catch (error) {
      signal?.throwIfAborted();
      if (!remainingRetries) throw error;
    }
  }
}

function requestContent({ body, type = 'application/json', token }: RequestOptions) {
  const headers = new Headers();
  if (token) headers.set('Authorization', token);
  if (body === undefined || typeof body === 'string') return { headers, body };
  headers.set('Content-Type', type);
  return { headers, body: JSON.stringify(body) };
}

async function attempt<T>(url: string, init: RequestInit, { seconds, signal }: RequestOptions): Promise<T> {
  const controller = new AbortController();
  const abort = () => controller.abort();
  const timer = seconds && setTimeout(abort, seconds * 1000);
  signal?.addEventListener('abort', abort);
  let status = 0;
  try {
    const response = await fetch(url, { ...init, signal: controller.signal });
    const text = await response.text();
    status = response.status;
    if (response.ok) return JSON.parse(text);
  } catch (cause) {
    // The browser's console tells of all other failures by itself.
    if (status) console.error(`Response is not JSON: "${url}"`);
    throw new RequestError(status, url, { cause });
  } finally {
    clearTimeout(timer);
    signal?.removeEventListener('abort', abort);
  }
  throw new RequestError(status, url);
}
