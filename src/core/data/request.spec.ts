import { RequestError, fileOptions, request, prefetch } from './request';

const stubResponses = (...responses: (number | 'lost' | 'silent')[]) => {
  const fetch = vi.fn((_url: string, { signal }: RequestInit) => {
    const response = responses.shift();
    if (response === 'lost') return Promise.reject(new TypeError('Failed to fetch'));
    if (response === 'silent')
      return new Promise((_, fail) =>
        signal!.addEventListener('abort', () => fail(new DOMException('', 'AbortError'))),
      );
    return Promise.resolve(new Response(response === 200 ? '{"success":false}' : '', { status: response }));
  });
  vi.stubGlobal('fetch', fetch);
  return fetch;
};

describe('request', () => {
  beforeEach(() => vi.useFakeTimers());

  it.each([
    { responses: [200], retries: 2, requestCount: 1, outcome: 'refused' },
    { responses: ['silent', 200], retries: 2, requestCount: 2, outcome: 'refused' },
    { responses: ['lost', 500, 200], retries: 2, requestCount: 3, outcome: 'refused' },
    { responses: [500, 500, 404, 200], retries: 2, requestCount: 3, outcome: 404 },
    { responses: [401], retries: 0, requestCount: 1, outcome: 401 },
    { responses: ['silent', 'silent'], retries: 1, requestCount: 2, outcome: 0 },
  ] as const)(
    'sends $requestCount requests if $retries retries are allowed and the responses are $responses',
    async ({ responses, retries, requestCount, outcome }) => {
      const fetch = stubResponses(...responses);
      const result = request<{ success: boolean }>('POST', '/order', { seconds: 10, retries }).then(
        ({ success }) => (success ? 'accepted' : 'refused'),
        (error: RequestError) => error.status,
      );
      await vi.advanceTimersByTimeAsync(10_000 * responses.filter(response => response === 'silent').length);
      expect(await result).toBe(outcome);
      expect(fetch).toHaveBeenCalledTimes(requestCount);
    },
  );

  it('sets `unauthorized` of the error only for status 401', async () => {
    stubResponses(401, 404);
    await expect(request('GET', '/customer')).rejects.toMatchObject({ unauthorized: true });
    await expect(request('GET', '/theme')).rejects.toMatchObject({ unauthorized: false, status: 404 });
  });

  it.each(['{"success":tr', '', '<!doctype html>'])(
    'logs the URL and rejects if the response is not JSON: "%s"',
    async text => {
      const error = vi.spyOn(console, 'error').mockReturnValue();
      vi.stubGlobal('fetch', () => Promise.resolve(new Response(text)));
      await expect(request('GET', '/stores')).rejects.toBeInstanceOf(RequestError);
      expect(error).toHaveBeenCalledExactlyOnceWith(expect.stringContaining('/stores'));
    },
  );

  it('replaces a damaged file in the browser’s cache', async () => {
    vi.spyOn(console, 'error').mockReturnValue();
    const fetch = vi.fn(async (_url: string, { cache }: RequestInit) => new Response(cache === 'reload' ? '[]' : '[{'));
    vi.stubGlobal('fetch', fetch);
    expect(await request('GET', '/stores', fileOptions)).toEqual([]);
  });

  it('uses a prefetched response only for the first request', async () => {
    const fetch = stubResponses(200, 200);
    void prefetch('/stores');
    await request('GET', '/stores');
    expect(fetch).toHaveBeenCalledTimes(1);
    await request('GET', '/stores');
    expect(fetch).toHaveBeenCalledTimes(2);
  });

  it('after a failed prefetch, rejects only the first request', async () => {
    const fetch = stubResponses(404, 404, 404, 200);
    void prefetch('/stores');
    await expect(request('GET', '/stores')).rejects.toMatchObject({ status: 404 });
    expect(fetch).toHaveBeenCalledTimes(3);
    await request('GET', '/stores');
    expect(fetch).toHaveBeenCalledTimes(4);
  });

  it('sends a new request if the prefetched response is too old', async () => {
    const fetch = stubResponses(200, 200);
    const now = vi.spyOn(performance, 'now').mockReturnValue(0);
    void prefetch('/catalog');
    now.mockReturnValue(60_000);
    await request('GET', '/catalog');
    expect(fetch).toHaveBeenCalledTimes(2);
  });

  it('does not retry after the request was aborted', async () => {
    const fetch = stubResponses('silent', 200);
    const controller = new AbortController();
    const result = request('GET', '/catalog', { retries: 2, signal: controller.signal });
    controller.abort();
    await expect(result).rejects.toBe(controller.signal.reason);
    expect(fetch).toHaveBeenCalledTimes(1);
  });

  it('sends an object as JSON, with headers for the content type and the token', async () => {
    const fetch = stubResponses(200);
    await request('POST', '/', { body: { mobile: null }, token: 'abc' });
    const [, { body, headers }] = fetch.mock.calls[0];
    expect(body).toBe('{"mobile":null}');
    expect([...(headers as Headers)]).toEqual([
      ['authorization', 'abc'],
      ['content-type', 'application/json'],
    ]);
  });

  it('sends a string body unchanged, without the headers for JSON, and without cookies', async () => {
    const fetch = stubResponses(200);
    await request('POST', '/', { body: '{}' });
    const [, { body, headers, credentials }] = fetch.mock.calls[0];
    expect([body, credentials]).toEqual(['{}', 'omit']);
    expect([...(headers as Headers)]).toEqual([]);
  });
});
