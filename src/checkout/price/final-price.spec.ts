import { TestBed } from '@angular/core/testing';
import type { Action } from '@ngrx/store';
import { provideStore } from '@ngrx/store';
import { provideTranslateService } from '@ngx-translate/core';
import { DataStorageService, SessionEnded } from '../../core/data/data-storage';
import { RequestError } from '../../core/data/request';
import type { CartCustomOption, FinalPriceRequest, FinalPriceResponse } from '../../core/records/cart';
import type { Customer } from '../../core/records/customer';
import type { GroupApp } from '../../core/records/group';
import type { Coupon } from '../../core/records/loyalty';
import type { CartProduct } from '../../core/records/product';
import { SetCurrentStoreId, SetGroupApp, SetStores } from '../../core/store/app';
import { SetLoginState, SetQvToken, SetUser } from '../../core/store/auth';
import * as cart from '../../core/store/cart';
import { SetDineIn, SetOrderPickup, SetValidStores } from '../../core/store/delivery';
import { reducers } from '../../core/store/root';
import { selectCartTotal } from '../../core/store/selectors';
import { injectState } from '../../core/store/state';
import { Channel } from '../../customer/channel/channel';
import { answerDialogs } from '../../test-dialogs';
import { FinalPrice } from './final-price';
import { extrasToSend } from './order-extras';

interface PendingRequest {
  request: FinalPriceRequest;
  signal: AbortSignal;
  respond: (fields?: Partial<FinalPriceResponse>) => Promise<unknown>;
  fail: (error: Error) => Promise<unknown>;
}

const line = (cart_id: string) => ({ cart_id, product_id: cart_id, quantity: 1 }) as CartProduct;
const ids = (lines: CartProduct[] | null) => lines?.map(({ cart_id }) => cart_id).join();

describe('FinalPrice', () => {
  let state: ReturnType<typeof injectState>;
  let price: FinalPrice;
  let requests: PendingRequest[];
  let alerts: string[];
  const waitForDebounce = () => vi.advanceTimersByTimeAsync(600);
  const flush = () => vi.advanceTimersByTimeAsync(0);
  const lines = () => ids(state.now(({ cart }) => cart.products));
  const isLoading = () => state.now(({ disableFinalPrice }) => disableFinalPrice.disableFinalPrice);
  const prices = () => state.now(({ cartPrices }) => cartPrices.cartPrices);
  const change = async (...actions: Action[]) => {
    state.dispatch(...actions);
    await waitForDebounce();
    return requests.at(-1)!;
  };

  beforeEach(async () => {
    vi.useFakeTimers();
    const dialogs = answerDialogs();
    [requests, alerts] = [[], dialogs.shown];
    const calculateFinalPrice: Partial<DataStorageService>['calculateFinalPrice'] = (request, signal) =>
      new Promise((resolve, reject) => {
        signal!.addEventListener('abort', () => reject(signal!.reason));
        requests.push({
          request,
          signal: signal!,
          respond: fields => {
            resolve({ success: true, cart: request.cart, coupons: request.coupons ?? [], ...fields } as never);
            return flush();
          },
          fail: error => {
            reject(error);
            return flush();
          },
        });
      });
    TestBed.configureTestingModule({
      providers: [
        provideStore(reducers),
        provideTranslateService(),
        { provide: DataStorageService, useValue: { calculateFinalPrice } },
        dialogs.providers,
      ],
    });
    state = TestBed.runInInjectionContext(injectState);
    price = TestBed.inject(FinalPrice);
    price.startListening();
    state.dispatch(
      new SetGroupApp({ group: 'pondic' } as GroupApp),
      new SetStores([{ store_id: 'grill', group: 'pondic' }]),
      new SetCurrentStoreId('grill'),
      new SetOrderPickup(false),
      new SetDineIn(false),
    );
    await waitForDebounce();
    expect(requests, 'before the login state is known').toHaveLength(0);
    await (await change(new SetLoginState('no_login'))).respond();
  });

  it('requests the price only once after several quick changes of the cart', async () => {
    for (const quantity of [1, 2, 3, 4, 5]) {
      state.dispatch(new cart.SetCartProducts([{ ...line('a'), quantity }]));
      await vi.advanceTimersByTimeAsync(100);
    }
    expect(requests).toHaveLength(1);
    await vi.advanceTimersByTimeAsync(500);
    expect(requests).toHaveLength(2);
    expect(requests[1].request.cart[0].quantity).toBe(5);
    expect(isLoading()).toBe(true);

    await requests[1].respond({ cart: [{ ...line('a'), name: 'Pie' }], grand_total: '4.50' });
    await waitForDebounce();
    expect(state.now(({ cart }) => cart.products)).toEqual([{ ...line('a'), name: 'Pie' }]);
    expect(prices()?.grand_total).toBe('4.50');
    expect([requests.length, isLoading()], 'the response itself causes no request').toEqual([2, false]);
  });

  it.each([
    ['added just before the response', 0],
    ['added long before the response', 700],
  ])(
    'keeps and prices a product added during a price request, although the response lacks it: %s',
    async (_, earlier) => {
      const first = await change(new cart.SetCartProducts([line('a')]));
      state.dispatch(new cart.SetCartProducts([line('a'), line('b')]));
      await vi.advanceTimersByTimeAsync(earlier);
      await first.respond({ grand_total: '1.00' });
      expect([lines(), prices()?.grand_total, isLoading()]).toEqual(['a,b', undefined, true]);

      await waitForDebounce();
      expect(requests).toHaveLength(3);
      expect(ids(requests[2].request.cart)).toBe('a,b');
      await requests[2].respond({ grand_total: '2.00' });
      expect([lines(), prices()?.grand_total, isLoading()]).toEqual(['a,b', '2.00', false]);
    },
  );

  it('hides the old total when a product is added, until the new price has loaded', async () => {
    await (await change(new SetValidStores([]))).respond({ subtotal: '0.00', grand_total: '2.50' });
    state.dispatch(new cart.SetCartProducts([line('a')]));
    expect([state.now(selectCartTotal), prices()?.subtotal]).toEqual(['', undefined]);
    await waitForDebounce();
    await requests.at(-1)!.respond({ grand_total: '13.00' });
    expect(state.now(selectCartTotal)).toBe('13.00€');
  });

  it('does not restore the cart from a late response after the order was sent', async () => {
    const first = await change(new cart.SetCartProducts([line('a')]));
    state.dispatch(new cart.ClearCart());
    await first.respond();
    expect(lines()).toBeUndefined();
  });

  it('requests a new price after a change of paid extras, but not of free extras', async () => {
    const tip = (qty: number, price: number) =>
      new cart.SetCartCustomerOptions([
        { timestamp: 't', type: 'checkbox', choices: [{ timestamp: 'c', qty, price }] },
      ]);
    await change(tip(1, 0));
    expect(requests).toHaveLength(1);
    await (await change(tip(1, 0.5))).respond();
    await (await change(tip(2, 0.5))).respond();
    expect(requests).toHaveLength(3);
  });

  it('requests a new price on `recalculatePrice()`, although the order has not changed', async () => {
    await change(cart.recalculatePrice());
    expect(requests).toHaveLength(2);
  });

  const tickedCoupon = (timestamp: string) => ({ timestamp, couponCheckbox: true }) as Coupon;
  const setTwoCoupons = new cart.SetCustomerActiveCoupons([tickedCoupon('1'), tickedCoupon('2')]);

  it('sends no coupons with the price request of a guest', async () => {
    expect((await change(setTwoCoupons)).request).toMatchObject({ coupons: [], customer_id: null });
  });

  it('uses only the first of two selected coupons in the price request, because an order takes only one', async () => {
    const { request } = await change(new SetUser({ customer_id: 'eleni' } as Customer), setTwoCoupons);
    expect(request.coupons?.map(({ couponCheckbox }) => couponCheckbox)).toEqual([true, false]);
  });

  it('requests the price a second time if the order turns out large enough for free delivery', async () => {
    const terms = { store_id: 'grill', deliveryCost: '2,45', free_delivery_over_amount: 20 };
    const totals = {
      subtotal: '20.01',
      cartCustomOptionsTotalPrice: '0.00',
      subtotalOfOmittedProductsFromMinOrder: '0.00',
      subtotalOfOmittedCartCustomOptionsFromMinOrder: '0.00',
    };
    const first = await change(new SetValidStores([terms]), new cart.SetCartProducts([line('a')]));
    expect(first.request).toMatchObject({ deliveryCost: '2.50', freeDeliveryCostOverAmount: false });
    await first.respond({ ...totals, grand_total: '22.51' });
    expect([prices()?.grand_total, isLoading()]).toEqual([undefined, true]);

    expect(requests[2].request).toMatchObject({ deliveryCost: '0', freeDeliveryCostOverAmount: true });
    await requests[2].respond({ ...totals, grand_total: '20.01', freeDeliveryCostOverAmount: true });
    expect(prices()).toMatchObject({ grand_total: '20.01', deliveryCost: 0 });
    await waitForDebounce();
    expect([requests.length, isLoading()]).toEqual([3, false]);
  });

  it('requests the price a second time if the first total changes the number of bags, which depends on the total', async () => {
    const bags: CartCustomOption = {
      timestamp: 'bags',
      type: 'plastic_bag_with_limit',
      active: true,
      step_price_total: 20,
      choices: [{ timestamp: 'bag', price: 0.1 }],
    };
    const store = { store_id: 'grill', group: 'pondic', cartCustomOptionsActive: true, cartCustomOptions: [bags] };
    state.dispatch(new SetStores([store]));
    const first = await change(new cart.SetCartProducts([line('a')]));
    expect(first.request.cartCustomOptions).toEqual([]);
    await first.respond({ grand_total: '39.95' });
    expect(requests.at(-1)?.request.cartCustomOptions).toMatchObject([{ choices: [{ qty: 1, totalPrice: 0.1 }] }]);
    await requests.at(-1)?.respond({ grand_total: '40.05', subtotalOfOmittedCartCustomOptionsFromMinOrder: '0.10' });
    expect(prices()).toMatchObject({ grand_total: '40.05', bagsByAmount: 1 });
    const requestCount = requests.length;
    await waitForDebounce();
    expect([requests.length, isLoading()]).toEqual([requestCount, false]);
    expect(extrasToSend(state.now(all => all))).toMatchObject([{ choices: [{ qty: 1 }] }]);
  });

  it.each<[string, (request: PendingRequest) => Promise<unknown>, string[]]>([
    ['a refusal', request => request.respond({ success: false, comments: 'Sold out' }), ['Sold out']],
    ['a connection error', request => request.fail(new RequestError(0, '')), ['errorMessages.problem_reaching_server']],
    ['an expired token', request => request.fail(new RequestError(401, '')), []],
  ])('keeps the cart if a price request ends with %s', async (_, end, messages) => {
    await end(await change(new cart.SetCartProducts([line('a')])));
    await waitForDebounce();
    expect([lines(), isLoading(), alerts, requests.length]).toEqual(['a', false, messages, 2]);
  });

  it('repeats a price request after a reconnection only if it got no response', async () => {
    const reconnect = () => {
      TestBed.inject(Channel).opened.next('anonymous');
      return waitForDebounce();
    };
    await (await change(new cart.SetCartProducts([line('a')]))).fail(new RequestError(0, ''));
    await reconnect();
    expect(requests).toHaveLength(3);
    await requests[2].respond({ success: false });
    await reconnect();
    expect(requests, 'after a refusal').toHaveLength(3);
    await (await change(new cart.SetCartProducts([line('b')]))).fail(new RequestError(200, ''));
    await reconnect();
    expect(requests, 'after an invalid response').toHaveLength(4);
  });

  it('repeats a price request that was refused with a 401 once another window has renewed the token', async () => {
    await (await change(new cart.SetCartProducts([line('a')]))).fail(new RequestError(401, ''));
    await change(new SetQvToken('renewed'));
    expect(requests).toHaveLength(3);
  });

  it('shows no error if a price request fails after the order was sent', async () => {
    await (await change(new cart.SetCartProducts([line('a')]))).respond();
    await (await change(new cart.ClearCart())).fail(new RequestError(0, ''));
    expect([isLoading(), alerts, requests.length]).toEqual([false, [], 3]);
  });

  it('requests the price again if the customer signs out during the request', async () => {
    const first = await change(new cart.SetCartProducts([line('a')]));
    await first.fail(new SessionEnded());
    expect([requests.length, alerts, isLoading()]).toEqual([3, [], true]);
  });

  it('keeps the price pending until the response for the latest change arrives', async () => {
    expect(price.pending()).toBe(false);
    state.dispatch(new cart.SetCartProducts([line('a')]));
    expect([price.pending(), isLoading()], 'before the request').toEqual([true, false]);
    await waitForDebounce();
    state.dispatch(new cart.SetCartProducts([line('a'), line('b')]));
    await requests[1].respond();
    expect(price.pending(), 'a response for the former order').toBe(true);
    await waitForDebounce();
    await requests[2].respond();
    expect(price.pending()).toBe(false);

    await (await change(new cart.ClearCart())).respond({ success: false });
    expect(price.pending(), 'after a refusal').toBe(true);
  });

  describe('renew()', () => {
    let renewed: boolean | undefined;
    const renew = () => {
      renewed = undefined;
      void price.renew().then(success => (renewed = success));
      return flush();
    };

    it('aborts a request in progress and sends a new one immediately', async () => {
      const slow = await change(new cart.SetCartProducts([line('a')]));
      await renew();
      expect([requests.length, slow.signal.aborted, renewed]).toEqual([3, true, undefined]);
      await requests[2].respond();
      expect(renewed).toBe(true);
    });

    it.each<[string, (request: PendingRequest) => Promise<unknown>]>([
      ['a refusal', request => request.respond({ success: false })],
      ['a failure', request => request.fail(new RequestError(0, ''))],
      ['a response that cannot be shown', request => request.respond({ recommended_products: {} as never })],
    ])('resolves with false and shows an error after %s', async (_, end) => {
      await renew();
      await end(requests[1]);
      expect([renewed, alerts.length, isLoading()]).toEqual([false, 1, false]);
    });

    it('waits for a second price if a line is added during the request', async () => {
      await renew();
      state.dispatch(new cart.SetCartProducts([line('late')]));
      await requests[1].respond();
      expect(renewed).toBeUndefined();
      await waitForDebounce();
      await requests[2].respond();
      expect([lines(), renewed, price.pending()]).toEqual(['late', true, false]);
    });

    it('waits until the login state is known', async () => {
      state.dispatch(new SetLoginState('login_loading'));
      await renew();
      expect(requests).toHaveLength(1);
      state.dispatch(new SetLoginState('no_login'));
      await flush();
      expect(requests).toHaveLength(2);
    });
  });
});
