import { RequestError, request, prefetch } from './request';

const stubResponses = (...responses: (number | 'lost' | 'silent')[]) => {
  const fetch = vi.fn((_url: string, { signal }: RequestInit) => {
    const next = responses.shift();
    if (next === 'lost') return Promise.reject(new TypeError('Failed to fetch'));
    if (next === 'silent')
      return new Promise((_, fail) =>
        signal!.addEventListener('abort', () => fail(new DOMException('', 'AbortError'))),
      );
    return Promise.resolve(new Response(next === 200 ? '{"success":false}' : '', { status: next }));
  });
  vi.stubGlobal('fetch', fetch);
  return fetch;
};

describe('request', () => {
  beforeEach(() => vi.useFakeTimers());
  afterEach(() => {
    vi.useRealTimers();
    vi.unstubAllGlobals();
  });

  it.each([
    { list: [200], retries: 2, sent: 1, ends: 'refused' },
    { list: ['silent', 200], retries: 2, sent: 2, ends: 'refused' },
    { list: ['lost', 500, 200], retries: 2, sent: 3, ends: 'refused' },
    { list: [500, 500, 404, 200], retries: 2, sent: 3, ends: 404 },
    { list: [401], retries: 0, sent: 1, ends: 401 },
    { list: ['silent', 'silent'], retries: 1, sent: 2, ends: 0 },
  ] as const)(
    'sends $sent requests and ends with $ends if $retries retries are allowed and the responses are $list',
    async ({ list, retries, sent, ends }) => {
      const fetch = stubResponses(...list);
      const end = request<{ success: boolean }>('POST', '/order', { seconds: 10, retries }).then(
        ({ success }) => (success ? 'accepted' : 'refused'),
        (error: RequestError) => error.status,
      );
      await vi.advanceTimersByTimeAsync(10_000 * list.filter(response => response === 'silent').length);
      expect(await end).toBe(ends);
      expect(fetch).toHaveBeenCalledTimes(sent);
    },
  );

  it('sets `unauthorized` only for status 401', async () => {
    stubResponses(401, 404);
    await expect(request('GET', '/customer')).rejects.toMatchObject({ unauthorized: true });
    await expect(request('GET', '/theme')).rejects.toMatchObject({ unauthorized: false, status: 404 });
  });

  it.each(['{"success":tr', '', '<!doctype html>'])('rejects and logs the URL if the response is "%s"', async text => {
    const error = vi.spyOn(console, 'error').mockReturnValue();
    vi.stubGlobal('fetch', () => Promise.resolve(new Response(text)));
    await expect(request('GET', '/stores')).rejects.toBeInstanceOf(RequestError);
    expect(error).toHaveBeenCalledExactlyOnceWith(expect.stringContaining('/stores'));
    error.mockRestore();
  });

  it('uses a prefetched response or error for one request only', async () => {
    const fetch = stubResponses(200, 404, 404, 404, 200);
    void prefetch('/stores');
    await request('GET', '/stores');
    expect(fetch).toHaveBeenCalledTimes(1);
    void prefetch('/stores');
    await expect(request('GET', '/stores')).rejects.toMatchObject({ status: 404 });
    await request('GET', '/stores');
    expect(fetch).toHaveBeenCalledTimes(5);
  });

  it('sends a new request if the prefetched response is too old', async () => {
    const fetch = stubResponses(200, 200);
    const now = vi.spyOn(performance, 'now').mockReturnValue(0);
    void prefetch('/catalog');
    now.mockReturnValue(60_000);
    await request('GET', '/catalog');
    expect(fetch).toHaveBeenCalledTimes(2);
    now.mockRestore();
  });

  it('does not retry after the request was aborted', async () => {
    const fetch = stubResponses('silent', 200);
    const owner = new AbortController();
    const end = request('GET', '/catalog', { retries: 2, signal: owner.signal });
    owner.abort();
    await expect(end).rejects.toBe(owner.signal.reason);
    expect(fetch).toHaveBeenCalledTimes(1);
  });

  it('sends token and content type if the body is an object, and no headers if it is a text', async () => {
    const fetch = stubResponses(200, 200);
    await request('POST', '/', { body: { mobile: null }, token: 'abc' });
    await request('POST', '/', { body: '{}' });
    const [record, text] = fetch.mock.calls.map(([, init]) => ({ ...init, headers: [...(init.headers as Headers)] }));
    expect(record.body).toBe('{"mobile":null}');
    expect(record.headers).toEqual([
      ['authorization', 'abc'],
      ['content-type', 'application/json'],
    ]);
    expect(text).toMatchObject({ body: '{}', headers: [], credentials: 'omit' });
  });
});
