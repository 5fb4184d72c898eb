import { TestBed } from '@angular/core/testing';
import { provideStore } from '@ngrx/store';
import { omit } from 'es-toolkit';
import { useSettings } from '../settings';
import { SetDeveloperMode } from '../store/app';
import { ClearQvToken, SetQvToken } from '../store/auth';
import { reducers } from '../store/root';
import { injectState } from '../store/state';
import { DataStorageService, SessionEnded } from './data-storage';

describe('the data service', () => {
  let answer: unknown;
  let sent: { url: string; body: Record<string, unknown>; token: string | null }[];
  let data: DataStorageService;
  let state: ReturnType<typeof injectState>;

  beforeEach(() => {
    answer = { success: true };
    sent = [];
    vi.stubGlobal('fetch', async (url: string, { body, headers }: RequestInit) => {
      sent.push({ url, body: body && JSON.parse(body as string), token: (headers as Headers).get('Authorization') });
      return answer === 'down' ? new Response('', { status: 500 }) : Response.json(answer);
    });
    useSettings({ apiBaseUrl: 'https://api.example', catalogBaseUrl: 'https://catalog.example' });
    TestBed.configureTestingModule({ providers: [provideStore(reducers)] });
    data = TestBed.inject(DataStorageService);
    state = TestBed.runInInjectionContext(injectState);
  });
  afterEach(() => vi.unstubAllGlobals());

  it('follows developer mode, yet a retry goes where its request went', async () => {
    const days = { store_id: 'harbour', group: 'pondic', language_code: 'en' };
    answer = 'down';
    const failed = data.getPreorderDays(days).catch(() => 'down');
    state.dispatch(new SetDeveloperMode(true));
    await failed;
    answer = { success: true };
    await data.getPreorderDays(days);
    expect(sent.map(({ url }) => url)).toEqual([
      ...Array(3).fill('https://api.example/qvv5/quenvo-get-preorder-days'),
      'https://api.example/qvv5dev/quenvo-get-preorder-days',
    ]);
  });

  it('sends an order once, whatever happens', async () => {
    answer = 'down';
    state.dispatch(new SetQvToken('abc'));
    await data.createOrder({} as never).catch(() => undefined);
    expect(sent).toMatchObject([{ token: 'abc' }]);
  });

  it('keeps the parts of a file name within their folder', async () => {
    await data.getProductDetails('../harbour', 'P9', 'en');
    expect(sent[0].url).toBe('https://catalog.example/..%2Fharbour/en/P9.json');
  });

  it.each([
    { code: { coupon_rule_id: '7', affiliate_coupon_code: 'ANNA' }, path: 'qv_check_coupon_rule_id' },
    { code: { affiliate_coupon_code: 'ANNA' }, path: 'qv-check-affiliate-coupon-code' },
    { code: { coupon_code: 'PIE' }, path: 'qv-check-coupon-code' },
  ])('checks $code by $path', async ({ code, path }) => {
    await data.qvCheckCouponCode({ ...code, group: 'pondic' });
    expect(sent).toMatchObject([{ url: `https://api.example/qvv5/${path}`, body: code }]);
  });

  it('asks for earlier orders with a complete preorder only', async () => {
    const orders = {
      store_id: 'harbour',
      order_id: '5',
      selectedLanguage: 'en',
      languages: [{ code: 'en' }, { code: 'el', qv_base: true }],
      pickup: true,
      dinein: false,
      dinein_table_id: null,
      migration_customer_id: null,
    };
    const slot = { preorder: true, preorder_day: '05-01-2026', preorder_time: '12:30' };
    const plain = omit(orders, ['languages']);
    const noTime = { ...slot, preorder_time: null };
    await data.fetchCustomerPreviousOrders({ ...orders, preorder: slot });
    await data.fetchCustomerPreviousOrders({ ...orders, preorder: noTime, languages: null });
    await data.fetchPreviousOrderProducts({ ...orders, preorder: noTime });
    expect(sent.map(({ body }) => body)).toEqual([
      { ...plain, baseLanguage: 'el', ...slot },
      { ...plain, baseLanguage: '', preorder: null, preorder_day: null, preorder_time: null },
      { ...plain, baseLanguage: 'el' },
    ]);
  });

  it.each([{ success: true }, 'down'])('gives no answer (%j) for a customer who has signed out', async given => {
    answer = given;
    const points = data.fetchCustomerPoint({});
    state.dispatch(new ClearQvToken());
    await expect(points).rejects.toBeInstanceOf(SessionEnded);
  });

  it('tells when a server refuses the token that is held', async () => {
    let refusals = 0;
    data.tokenRefused.subscribe(() => refusals++);
    vi.stubGlobal('fetch', async () => new Response('', { status: 401 }));
    const ask = () => data.fetchCustomerPoint({}).catch(() => undefined);
    await ask();
    state.dispatch(new SetQvToken('abc'));
    const late = ask();
    state.dispatch(new SetQvToken('renewed'));
    await late;
    expect(refusals).toBe(0);
    await ask();
    expect(refusals).toBe(1);
  });
});
