import { TestBed } from '@angular/core/testing';
import { provideStore } from '@ngrx/store';
import { omit } from 'es-toolkit';
import { useSettings } from '../settings';
import { SetDeveloperMode, SetStores } from '../store/app';
import { ClearQvToken, SetQvToken } from '../store/auth';
import { reducers } from '../store/root';
import { injectState } from '../store/state';
import { DataStorageService, SessionEnded } from './data-storage';
import { RequestError } from './request';

describe('DataStorageService', () => {
  let response: unknown;
  let requests: { url: string; body: Record<string, unknown>; token: string | null }[];
  let data: DataStorageService;
  let state: ReturnType<typeof injectState>;

  beforeEach(() => {
    response = { success: true };
    requests = [];
    vi.stubGlobal('fetch', async (url: string, { body, headers }: RequestInit) => {
      requests.push({
        url,
        body: body && JSON.parse(body as string),
        token: (headers as Headers).get('Authorization'),
      });
      return response === 'down' ? new Response('', { status: 500 }) : Response.json(response);
    });
    useSettings({ apiBaseUrl: 'https://api.example', catalogBaseUrl: 'https://catalog.example' });
    TestBed.configureTestingModule({ providers: [provideStore(reducers)] });
    data = TestBed.inject(DataStorageService);
    state = TestBed.runInInjectionContext(injectState);
  });

  it('sends requests to the development server once developer mode is on, except for repeated requests', async () => {
    const daysRequest = { store_id: 'harbour', group: 'pondic', language_code: 'en' };
    response = 'down';
    const failed = data.getPreorderDays(daysRequest).catch(() => 'down');
    state.dispatch(new SetDeveloperMode(true));
    await failed;
    response = { success: true, preorder_delivery_days: [], preorder_pickup_days: [] };
    await data.getPreorderDays(daysRequest);
    expect(requests.map(({ url }) => url)).toEqual([
      ...Array(3).fill('https://api.example/qvv5/quenvo-get-preorder-days'),
      'https://api.example/qvv5dev/quenvo-get-preorder-days',
    ]);
  });

  it.each([
    'createOrder',
    'createCardRecurringTransaction',
    'piraeusCheckoutRecurring3ds',
    'usePoints',
    'useCouponRule',
    'createSendersCoupon',
    'createReservation',
  ] as const)('does not repeat a failed request that orders, pays or books: %s', async operation => {
    response = 'down';
    state.dispatch(new SetQvToken('abc'));
    const request = data[operation]({} as never).catch(() => undefined);
    state.dispatch(new SetQvToken('renewed'));
    await request;
    expect(requests).toMatchObject([{ token: 'abc' }]);
  });

  it('does not ask the server whether a store is online if `storeOnlineCheckUrl` is empty', async () => {
    expect(await data.checkStoreOnline({ languageCode: 'en' })).toEqual({ success: false });
    expect(requests).toEqual([]);
  });

  it('encodes slashes in the ids that a file URL contains', async () => {
    response = { success: true, productDetails: {} };
    await data.getProductDetails('../harbour', 'P9', 'en');
    expect(requests[0].url).toBe('https://catalog.example/..%2Fharbour/en/P9.json');
  });

  it.each([
    { code: { coupon_rule_id: '7', affiliate_coupon_code: 'ANNA' }, path: 'qv_check_coupon_rule_id' },
    { code: { affiliate_coupon_code: 'ANNA' }, path: 'qv-check-affiliate-coupon-code' },
    { code: { coupon_code: 'PIE' }, path: 'qv-check-coupon-code' },
  ])('checks the coupon code $code with the operation $path', async ({ code, path }) => {
    await data.checkCouponCode({ ...code, group: 'pondic' });
    expect(requests).toMatchObject([{ url: `https://api.example/qvv5/${path}`, body: code }]);
  });

  it('requests previously ordered products for the chosen preorder time only if both its day and time are set', async () => {
    const query = {
      store_id: 'harbour',
      order_id: '5',
      selectedLanguage: 'en',
      languages: [{ code: 'en' }, { code: 'el', qv_base: true }],
      pickup: true,
      dinein: false,
      dinein_table_id: null,
      migration_customer_id: null,
    };
    const completePreorder = { preorder: true, preorder_day: '05-01-2026', preorder_time: '12:30' };
    const commonFields = omit(query, ['languages']);
    const preorderWithoutTime = { ...completePreorder, preorder_time: null };
    response = { success: true, orders: [], products: [] };
    await data.fetchCustomerPreviousOrders({ ...query, preorder: completePreorder });
    await data.fetchCustomerPreviousOrders({ ...query, preorder: preorderWithoutTime, languages: null });
    await data.fetchPreviousOrderProducts({ ...query, preorder: preorderWithoutTime });
    expect(requests.map(({ body }) => body)).toEqual([
      { ...commonFields, baseLanguage: 'el', ...completePreorder },
      { ...commonFields, baseLanguage: '', preorder: null, preorder_day: null, preorder_time: null },
      { ...commonFields, baseLanguage: 'el' },
    ]);
  });

  it.each([{ success: true }, 'down'])(
    'rejects with `SessionEnded` if the customer signs out before the response %j arrives',
    async json => {
      response = json;
      const points = data.fetchCustomerPoints({});
      state.dispatch(new ClearQvToken());
      await expect(points).rejects.toBeInstanceOf(SessionEnded);
    },
  );

  it('removes delivery areas and stores from a response if the app does not show their store', async () => {
    const entriesOf = (...ids: string[]) => ids.map(store_id => ({ store_id }));
    state.dispatch(new SetStores(entriesOf('harbour')));
    response = {
      success: true,
      deliveryAreas: [...entriesOf('station', 'harbour'), {}],
      validStores: entriesOf('station', 'harbour'),
    };
    const deliveryAreas = [...entriesOf('harbour'), {}];
    expect(await data.checkAddress({} as never)).toMatchObject({ deliveryAreas, validStores: entriesOf('harbour') });
    for (const fetchAreas of [data.checkMarker, data.checkTypedAddress, data.getAddressFromCoordinates])
      expect(await fetchAreas({} as never)).toMatchObject({ deliveryAreas });
  });

  describe('response validation', () => {
    const store = { store_id: 'harbour', group: 'pondic' };
    const validPrice = { grand_total: '12.50' };
    const tables = { categories: [], reservationDays: [] };
    const operations: Record<string, () => Promise<unknown>> = {
      orders: () => data.getUserOrders({}),
      coupons: () => data.getCustomerKioskCoupons(),
      points: () => data.fetchCustomerPoints({}),
      price: () => data.calculateFinalPrice(store as never),
      address: () => data.checkAddress({} as never),
      search: () => data.searchCatalog({ ...store, selectedLanguage: 'el', search_term: 'pie' }),
      customer: () => data.getCustomerData({}),
      favourite: () => data.changeFavorite({} as never),
      contests: () => data.fetchGroupContests(store),
      tables: () => data.fetchReservationTables({ ...store, language_code: 'el' }),
      staff: () => data.fetchArtistTables({ ...store, product_id: 'cut' }),
      catalog: () => data.getCatalog('harbour', 'el'),
      product: () => data.getProductDetails('harbour', 'P9', 'el'),
    };
    /**
     * `expected` is true if the response is accepted, false if it is rejected, or the fields that remain after invalid
     * ones were dropped.
     */
    it.each<[string, object | null, boolean | object]>([
      ['orders', { data: [] }, true],
      ['orders', {}, false],
      ['orders', { data: { 0: { order_id: '7' } } }, false],
      ['coupons', { coupons: [{ points: '0' }] }, { coupons: [{ points: 0 }] }],
      ['coupons', {}, false],
      ['coupons', { coupons: 3 }, false],
      ['coupons', null, false],
      ['price', validPrice, true],
      ['price', { grand_total: 0, cart: null, customerPromotions: false }, { grand_total: 0 }],
      ['price', { ...validPrice, points: '0' }, { ...validPrice, points: 0 }],
      ['price', {}, false],
      ['price', { grand_total: '' }, false],
      ['price', { ...validPrice, cart: {} }, false],
      [
        'price',
        { ...validPrice, cart: [{ ...store, quantity: '2', options: [{ choices: [{ quantity: '0.5' }] }] }] },
        { ...validPrice, cart: [{ ...store, quantity: 2, options: [{ choices: [{ quantity: 0.5 }] }] }] },
      ],
      ['points', { data: { pointsSystem: { active: '45' } } }, { data: { pointsSystem: { active: 45 } } }],
      ['address', { validStores: [] }, true],
      ['address', { deliveryAreas: [], validStores: null }, { deliveryAreas: [] }],
      ['address', {}, true],
      ['address', { validStores: {} }, false],
      ['search', {}, true],
      ['customer', { user: { customer_id: '1' } }, true],
      [
        'customer',
        { user: { customer_id: '1', addresses: '', cards: {}, invoiceData: {} }, loyaltyapp: false },
        { user: { customer_id: '1' } },
      ],
      ['customer', { user: {} }, false],
      ['favourite', {}, true],
      ['favourite', null, false],
      ['contests', {}, true],
      ['contests', { contests: [], latestContestWinners: 'none' }, { contests: [] }],
      ['tables', { ...tables, tables: { garden: [] } }, true],
      ['tables', { ...tables, tables: { garden: 4 } }, false],
      ['staff', { tables: [] }, true],
      ['staff', { tables: { garden: [] } }, false],
      [
        'catalog',
        { catalog: [{ products: [] }, { promotions: {} }], hyper_categories: null },
        { catalog: [{ products: [] }, {}] },
      ],
      ['catalog', { catalog: { products: [] } }, false],
      ['product', { productDetails: { store_id: 'harbour', options: [{ choices: [] }] } }, true],
      ['product', { productDetails: { options: [{ choices: {} }] } }, false],
    ])(
      'accepts a response only if the required fields of its operation are valid: "%s", %j',
      async (operation, json, expected) => {
        response = json && { success: true, ...json };
        const error = vi.fn();
        vi.stubGlobal('console', { error });
        const result = operations[operation]();
        const validResponse = typeof expected === 'object' ? { success: true, ...expected } : response;
        await (expected
          ? expect(result).resolves.toEqual(validResponse)
          : expect(result).rejects.toBeInstanceOf(RequestError));
        expect(error).toHaveBeenCalledTimes(expected ? 0 : 1);
      },
    );

    it('removes unexpected nulls, empty texts in place of lists, and empty products of bundles from a response', async () => {
      const pie = { name: null, quantity: null, options: [{ choices: null, title: null }, null], bundle_options: null };
      const order = { order_id: '7', firstName: null, products: [null, pie, { options: '', bundled_product: {} }] };
      response = { success: true, data: [null, order] };
      const products = [{ name: null, options: [{}] }, {}];
      expect(await operations['orders']()).toEqual({ success: true, data: [{ order_id: '7', products }] });
    });

    it('adds the id of the store to products without one, since the cart drops products of other stores', async () => {
      response = { success: true, productDetails: { product_id: 'P9' } };
      expect(await operations['product']()).toEqual({
        success: true,
        productDetails: { product_id: 'P9', store_id: 'harbour' },
      });
      const [line, lineOfOtherStore] = [
        { cart_id: '1', store_id: null },
        { cart_id: '2', store_id: 'garden' },
      ];
      response = { success: true, ...validPrice, cart: [line, lineOfOtherStore] };
      expect(await operations['price']()).toMatchObject({ cart: [{ ...line, store_id: 'harbour' }, lineOfOtherStore] });
    });

    it('accepts an error response without the fields that a successful response must have', async () => {
      response = { success: false, comment_id: 'closed' };
      expect(await operations['orders']()).toEqual(response);
    });

    it('converts quantities of extras that arrive as text to numbers', async () => {
      const option = { timestamp: 'tips', type: 'checkbox' };
      const choice = { timestamp: 'tip', qty: '0', min: null, max: '10' };
      response = [{ store_id: 'harbour', cartCustomOptions: [{ ...option, position: '2', choices: [choice] }] }];
      const [{ cartCustomOptions }] = await data.fetchAllStores('pondic');
      const choices = [{ timestamp: 'tip', qty: 0, max: 10 }];
      expect(cartCustomOptions).toEqual([{ ...option, position: 2, choices }]);
    });

    it('removes invalid fields from groups and stores, but not the null entries for closed days in a schedule', async () => {
      const points = { rules: [] };
      const invalid = { languages: {}, homeImages: 'none', quenvo_info_messages: 'none' };
      response = { group: 'pondic', ...invalid, points: { ...points, rewards: null } };
      expect(await data.fetchGroupApp('pondic')).toEqual({ group: 'pondic', points });
      const schedule = [null, { active: true, time_periods: [null, { start: 0, stop: 60 }] }, null];
      const notices = { quenvo_info_messages: [{ view_type: 'inline' }, { view_type: ['alert'] }] };
      const paymentGateways = { cash: { active: true }, viva: null, nexi: { cards: null } };
      const deliveryAreas = [{ boundaries: null }];
      const invalidFields = { deliveryAreas, couponsExceptionDays: null, cartCustomOptions: {} };
      response = [null, { store_id: 'harbour', schedule, paymentGateways, ...invalidFields, ...notices }];
      const validSchedule = [null, { active: true, time_periods: [{ start: 0, stop: 60 }] }, null];
      expect(await data.fetchAllStores('pondic')).toEqual([
        {
          store_id: 'harbour',
          group: 'pondic',
          deliveryAreas: [{}],
          schedule: validSchedule,
          paymentGateways: { cash: { active: true }, nexi: {} },
          ...notices,
        },
      ]);
    });
  });

  describe('if the server refuses the token', () => {
    let refusals: number;
    beforeEach(() => {
      refusals = 0;
      data.tokenRefused.subscribe(() => refusals++);
      vi.stubGlobal('fetch', async (_: string, { headers }: RequestInit) => {
        const isValid = (headers as Headers).get('Authorization') === 'renewed';
        return isValid ? Response.json({ success: true, data: {} }) : new Response('', { status: 401 });
      });
      state.dispatch(new SetQvToken('expired'));
    });

    it('repeats any request with the token that has replaced the refused one, even if it allows no retries', async () => {
      const deletion = data.deleteAccount();
      state.dispatch(new SetQvToken('renewed'));
      expect([(await deletion).success, refusals]).toEqual([true, 0]);
    });

    it('emits `tokenRefused` if there is no newer token', async () => {
      await expect(data.fetchCustomerPoints({})).rejects.toThrow('401');
      expect(refusals).toBe(1);
    });
  });
});
