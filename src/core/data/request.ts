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
    what: string,
    options?: ErrorOptions,
  ) {
    super(`No good answer from ${what} (status ${status})`, options);
  }

  /** The token is refused. */
  get unauthorized() {
    return this.status === 401;
  }
}

const ahead = new Map<string, { answer: Promise<unknown>; asked: number }>();
/** Milliseconds for which an answer that was asked for ahead is as good as a fresh one. */
const fresh = 30_000;

/** Asks for a file before the code that wants it has arrived: the first `request` for it takes the answer. */
export function prefetch<T>(url: string, limits: RequestOptions = fileLimits): Promise<T> {
  const answer = request<T>('GET', url, limits);
  // The request that takes this answer hears of a failure.
  answer.catch(() => undefined);
  ahead.set(url, { answer, asked: performance.now() });
  return answer;
}

/** The one frame of all requests: gives the JSON of the reply; an empty one counts as a failure. */
export async function request<T>(verb: 'GET' | 'POST', url: string, options: RequestOptions = {}): Promise<T> {
  const early = ahead.get(url);
  ahead.delete(url);
  if (early && performance.now() - early.asked < fresh) return early.answer as Promise<T>;
  const { signal, cache, retries = 0 } = options;
  const init = { method: verb, cache, credentials: 'omit', ...content(options) } as const;
  signal?.throwIfAborted();
  for (let left = retries; ; left--) {
    try {
      return await attempt<T>(url, init, options);
    } catch (error) {
      signal?.throwIfAborted();
      if (!left) throw error;
    }
  }
}

function content({ body, type = 'application/json', token }: RequestOptions) {
  const headers = new Headers();
  if (token) headers.set('Authorization', token);
  if (body === undefined || typeof body === 'string') return { headers, body };
  headers.set('Content-Type', type);
  return { headers, body: JSON.stringify(body) };
}

async function attempt<T>(url: string, init: RequestInit, { seconds, signal }: RequestOptions): Promise<T> {
  const attempt = new AbortController();
  const stop = () => attempt.abort();
  const timer = seconds && setTimeout(stop, seconds * 1000);
  signal?.addEventListener('abort', stop);
  let status = 0;
  try {
    const answer = await fetch(url, { ...init, signal: attempt.signal });
    const text = await answer.text();
    status = answer.status;
    if (answer.ok) return JSON.parse(text);
  } catch (cause) {
    // The browser's console tells of all other failures by itself.
    if (status) console.error(`No JSON from "${url}"`);
    throw new RequestError(status, url, { cause });
  } finally {
    clearTimeout(timer);
    signal?.removeEventListener('abort', stop);
  }
  throw new RequestError(status, url);
}
