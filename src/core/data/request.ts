export interface RequestOptions {
  /** Content of the request. An object is sent as JSON, a text is sent unchanged. */
  body?: unknown;
  /** `Content-Type` header for a JSON body. A text is sent without this header. */
  type?: string;
  /** Token of the customer, sent in the `Authorization` header without a prefix such as "Bearer". */
  token?: string | null;
  /** Timeout of each attempt. Without it, or with 0, only the browser's own timeout applies. */
  seconds?: number;
  /** Number of further attempts, each made immediately after a failed one. */
  retries?: number;
  cache?: RequestCache;
  /** Aborts the request, which then rejects with the signal's reason. */
  signal?: AbortSignal;
}

/** Options for files. With `no-cache`, browsers use a cached copy only if the server confirms that it is current. */
export const fileOptions = { seconds: 10, retries: 2, cache: 'no-cache' } as const;
/** Options for catalogs, which may be large. */
export const catalogOptions = { ...fileOptions, seconds: 20 };

/** Error after the last attempt has failed. `status` is the HTTP status, or 0 if no response arrived in time. */
export class RequestError extends Error {
  override readonly name = 'RequestError';

  constructor(
    readonly status: number,
    source: string,
    options?: ErrorOptions,
  ) {
    super(`Request failed: ${source} (status ${status})`, options);
  }

  /** True if the server refused the token. */
  get unauthorized() {
    return this.status === 401;
  }
}

const prefetchedFiles = new Map<string, { response: Promise<unknown>; requestedAt: number }>();
/** Milliseconds for which a prefetched response may be used. */
const prefetchLifetime = 30_000;

/** Requests a file before the code that needs it has loaded. The first `request` for this URL gets the response. */
export function prefetch<T>(url: string, options: RequestOptions = fileOptions): Promise<T> {
  const response = request<T>('GET', url, options);
  // Prevents an unhandled rejection. The `request` that uses this response reports the failure.
  response.catch(() => undefined);
  prefetchedFiles.set(url, { response, requestedAt: performance.now() });
  return response;
}

/** Sends a request and resolves with the parsed JSON. Rejects with a `RequestError`, also if the response is empty. */
export async function request<T>(method: 'GET' | 'POST', url: string, options: RequestOptions = {}): Promise<T> {
  const prefetchedFile = prefetchedFiles.get(url);
  prefetchedFiles.delete(url);
  if (prefetchedFile && performance.now() - prefetchedFile.requestedAt < prefetchLifetime)
    return prefetchedFile.response as Promise<T>;
  const { signal, cache, retries = 0 } = options;
  const init: RequestInit = { method, cache, credentials: 'omit', ...requestContent(options) };
  signal?.throwIfAborted();
  for (let remainingRetries = retries; ; remainingRetries--) {
    try {
      return await attempt<T>(url, init, options);
    } catch (error) {
      signal?.throwIfAborted();
      if (!remainingRetries) throw error;
      // The response isn't JSON. If it comes from a damaged copy in the browser's cache, only a new download helps.
      if (error instanceof RequestError && error.status === 200) init.cache = 'reload';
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
    // Browsers log failed requests themselves, but not invalid JSON.
    if (status) console.error(`Response is not JSON: "${url}"`);
    throw new RequestError(status, url, { cause });
  } finally {
    clearTimeout(timer);
    signal?.removeEventListener('abort', abort);
  }
  throw new RequestError(status, url);
}
