import { TestBed } from '@angular/core/testing';
import { type Action, provideStore } from '@ngrx/store';
import { delay } from 'es-toolkit';
import { DataStorageService } from '../../core/data/data-storage';
import { LocalStorage } from '../../core/data/local-storage';
import type { CartPrices } from '../../core/records/cart';
import type { Customer } from '../../core/records/customer';
import type { CreateOrderResponse, Order, OrderRequest } from '../../core/records/order';
import type { CartProduct } from '../../core/records/product';
import { serverTime } from '../../core/server-time';
import { SetCurrentStoreId, SetStores } from '../../core/store/app';
import { SetCustomerOrdersRenewToken, SetUser } from '../../core/store/auth';
import { SetCartPrices, SetCartProducts } from '../../core/store/cart';
import { SetSelectedPaymentMethodID } from '../../core/store/checkout';
import { SetOrdersArray, UpdatePendingOrders } from '../../core/store/orders';
import { reducers } from '../../core/store/root';
import { injectState } from '../../core/store/state';
import { AnalyticsService } from '../../customer/analytics/analytics';
import { CustomerLists } from '../../customer/lists/customer-lists';
import { CustomerRecord } from '../../customer/record/customer-record';
import { orderFingerprint } from './order-fingerprint';
import { OrderSender } from './order-sender';
import { orderToSend } from './order-under-way';

const second = 1000;
const pizza = { cart_id: '1', product_id: 'pizza', quantity: 2 } as CartProduct;
const made: CreateOrderResponse = { success: true, orderItem: { order_id: '2' } as Order };
const heard = (order_id: string, rest: Partial<Order> = {}) =>
  new UpdatePendingOrders({
    order_id,
    store_id: 's',
    status: 'pending',
    timestamp: 1,
    selectedPaymentMethodID: 'cash',
    grand_total: 0,
    ...rest,
  });

describe('an order on its way', () => {
  let state: ReturnType<typeof injectState>;
  let device: LocalStorage;
  /** What the server says to each request; a failure where it says nothing. */
  let answers: (CreateOrderResponse | Promise<CreateOrderResponse> | undefined | 'silence')[];
  let sent: OrderRequest[];
  /** Orders that the customer's list holds; no connection where there are none. */
  let listed: Order[] | undefined;
  /** What the server says is in any of them. */
  let ordered: Partial<CartProduct>[];

  /** The app as it is after a start; the device remembers. */
  const start = () => {
    TestBed.resetTestingModule();
    TestBed.configureTestingModule({
      providers: [
        provideStore(reducers),
        {
          provide: DataStorageService,
          useValue: {
            createOrder: (request: OrderRequest) => {
              sent.push(request);
              const answer = answers.shift();
              if (answer === 'silence') return new Promise(() => undefined);
              return answer ? Promise.resolve(answer) : Promise.reject(new Error('no connection'));
            },
            getUserOrderDetails: async () => ({ success: true, data: { products: ordered } }),
          },
        },
        { provide: AnalyticsService, useValue: { report: () => undefined } },
        {
          provide: CustomerLists,
          useValue: {
            loadOrders: async () => state.dispatch(...(listed ? [new SetOrdersArray(listed)] : [])),
          },
        },
        { provide: CustomerRecord, useValue: { beginUpdate: () => () => undefined } },
      ],
    });
    state = TestBed.runInInjectionContext(injectState);
    device = TestBed.inject(LocalStorage);
    state.dispatch(
      new SetStores([{ store_id: 's' }, { store_id: 'café' }]),
      new SetCurrentStoreId('s'),
      new SetUser({ customer_id: 'anna' } as Customer),
      new SetCartProducts([pizza]),
      new SetSelectedPaymentMethodID('cash'),
      new SetOrdersArray([]),
    );
    return TestBed.inject(OrderSender);
  };
  const ignore = () => undefined;
  const press = (exchange: OrderSender, conclude: () => unknown = ignore) =>
    exchange.run(state.now(orderToSend)!, conclude);

  beforeEach(() => {
    vi.useFakeTimers();
    localStorage.clear();
    [answers, sent, listed, ordered] = [[], [], undefined, [pizza]];
  });
  afterEach(() => vi.useRealTimers());

  it('is remembered until its end is known, and not a moment longer', async () => {
    const exchange = start();
    answers = [undefined, made];
    const end = press(exchange);
    await vi.advanceTimersByTimeAsync(second);
    expect(exchange.unfinished()).toMatchObject({ customer_id: 'anna', posts: 1 });
    expect(JSON.stringify(device.read('orderUnderWay'))).not.toContain('token');
    await vi.advanceTimersByTimeAsync(5 * second);
    expect(await end).toMatchObject({ answer: made });
    expect(sent[1]).toEqual(sent[0]);
    expect(exchange.unfinished()).toBeUndefined();
  });

  it.each([
    ['at once', 0],
    ['after it was given up for lost', 2],
  ])(
    'made %s, it is shown by the next page, and not sent again, when its own ends before it could',
    async (_, lost) => {
      answers = [...Array<undefined>(lost), made];
      const first = start();
      if (lost) void press(first);
      await vi.advanceTimersByTimeAsync(60 * second);
      void press(first, () => new Promise(() => undefined));
      await vi.advanceTimersByTimeAsync(second);

      const exchange = start();
      const shown = vi.fn();
      await exchange.run(exchange.unfinished()!, shown);
      expect(shown).toHaveBeenCalledWith(expect.objectContaining({ answer: made }));
      expect(sent).toHaveLength(lost + 1);
      expect(exchange.unfinished()).toBeUndefined();
    },
  );

  it.each<[string, () => void, requests: number, order_id: string | undefined]>([
    ['is told of it', () => state.dispatch(heard('7')), 1, '7'],
    ['hears of none but another', () => state.dispatch(heard('7', { grand_total: 5 })), 2, '2'],
    ['hears nothing', () => undefined, 2, '2'],
    ['finds another customer', () => state.dispatch(new SetUser({ customer_id: 'ben' } as Customer)), 1, undefined],
  ])(
    'left behind by a page that is gone, it is sent once more unless the next page %s',
    async (_, then, requests, id) => {
      answers = ['silence', made];
      void press(start());
      await vi.advanceTimersByTimeAsync(second);

      const next = start();
      const end = next.run(next.unfinished()!, ignore);
      await vi.advanceTimersByTimeAsync(10 * second);
      // The first request may still be at work.
      expect(sent).toHaveLength(1);
      then();
      await vi.advanceTimersByTimeAsync(20 * second);
      expect(await end).toMatchObject({ ...(id && { answer: { orderItem: { order_id: id } } }) });
      expect(sent).toHaveLength(requests);
    },
  );

  it('is found in the list where neither its answer nor the channel comes through', async () => {
    const exchange = start();
    listed = [heard('7').payload];
    const end = press(exchange);
    await vi.advanceTimersByTimeAsync(10 * second);
    expect(await end).toMatchObject({ answer: { success: true, orderItem: { order_id: '7' } } });
    expect(sent).toHaveLength(1);
  });

  it('is not made anew by who tries again after a failure that was none', async () => {
    const exchange = start();
    const end = press(exchange);
    await vi.advanceTimersByTimeAsync(10 * second);
    expect(await end).toMatchObject({ answer: undefined });
    expect(sent).toHaveLength(2);

    listed = [heard('7').payload];
    expect(await press(exchange)).toMatchObject({ answer: { orderItem: { order_id: '7' } } });
    expect(sent).toHaveLength(2);
    // The next one is another order, however alike.
    answers = [made];
    expect(await press(exchange)).toMatchObject({ answer: made });
  });

  it('does not set the servers’ clock back when it was made long before its answer came through', async () => {
    const exchange = start();
    const [then, end] = [Date.now(), press(exchange)];
    await vi.advanceTimersByTimeAsync(3000 * second);
    expect(await end).toMatchObject({ answer: undefined });
    answers = [{ success: true, orderItem: { order_id: '7', timestamp: then } as Order }];
    expect(await press(exchange)).toMatchObject({ answer: { orderItem: { order_id: '7' } } });
    expect(serverTime()).toBe(Date.now());
  });

  const book = (exchange: OrderSender, reservation_hour: string) => {
    const order = state.now(orderToSend)!;
    return exchange.run({ ...order, request: { ...order.request, reservation_hour } }, ignore);
  };

  it.each([
    ['once the customer knows that the first one is theirs', [heard('7').payload]],
    ['at once where nothing came of the first', []],
  ])('is a new one for another hour, %s', async (_, reality) => {
    const exchange = start();
    const end = book(exchange, '10:30');
    await vi.advanceTimersByTimeAsync(10 * second);
    expect(await end).toMatchObject({ answer: undefined });

    listed = reality;
    answers = [made];
    const earlier = { end: 'held-back', earlier: { request: { reservation_hour: '10:30' } } };
    if (reality.length) expect(await book(exchange, '12:00')).toMatchObject(earlier);
    expect(await book(exchange, '12:00')).toMatchObject({ answer: made });
    expect(sent.map(({ reservation_hour }) => reservation_hour)).toEqual(['10:30', '10:30', '12:00']);
  });

  it('is not taken for the booking that another page has left behind, which still comes to its end', async () => {
    answers = ['silence', made, { success: true, orderItem: { order_id: '3' } as Order }];
    void book(start(), '10:30');
    await vi.advanceTimersByTimeAsync(second);

    const next = start();
    expect(await book(next, '12:00')).toMatchObject({ answer: made });
    listed = [heard('2').payload];
    const end = next.run(next.unfinished()!, ignore);
    await vi.advanceTimersByTimeAsync(60 * second);
    expect(await end).toMatchObject({ answer: { orderItem: { order_id: '3' } } });
    expect(sent.map(({ reservation_hour }) => reservation_hour)).toEqual(['10:30', '12:00', '10:30']);
  });

  it('is found when the second request is refused for what the first one has taken', async () => {
    const exchange = start();
    answers = [undefined, delay(6 * second).then(() => ({ success: false, comment_id: 'slot_not_available' }))];
    const end = press(exchange);
    await vi.advanceTimersByTimeAsync(5 * second);
    expect(sent).toHaveLength(2);
    listed = [heard('7').payload];
    await vi.advanceTimersByTimeAsync(second);
    expect(await end).toMatchObject({ answer: { success: true, orderItem: { order_id: '7' } } });
  });

  it.each([
    ['found', ['7']],
    ['known to have failed', []],
  ])('is %s, but not sent again, by a page that comes after some minutes', async (_, ids) => {
    answers = ['silence'];
    void press(start());
    await vi.advanceTimersByTimeAsync(180 * second);
    const next = start();
    listed = ids.map(order_id => heard(order_id).payload);
    const end = next.run(next.unfinished()!, ignore);
    await vi.advanceTimersByTimeAsync(10 * second);
    expect(await end).toMatchObject({ answer: ids[0] ? { orderItem: { order_id: ids[0] } } : undefined });
    expect(sent).toHaveLength(1);
    expect(next.unfinished()).toBeUndefined();
  });

  it('is found though its store has accepted it at once', async () => {
    const exchange = start();
    listed = [heard('7', { status: 'complete', timestamp: Date.now() }).payload];
    const end = press(exchange);
    await vi.advanceTimersByTimeAsync(10 * second);
    expect(await end).toMatchObject({ answer: { orderItem: { order_id: '7' } } });
    expect(sent).toHaveLength(1);
  });

  it.each([
    ['found', ['7']],
    ['known to have failed', []],
  ])('is %s, but not sent again, by a phone that has slept over it', async (_, ids) => {
    const exchange = start();
    const asleep = delay(3600 * second).then((): CreateOrderResponse => {
      throw new Error('no connection');
    });
    answers = [asleep, made];
    listed = ids.map(order_id => heard(order_id, { status: 'complete', timestamp: Date.now() }).payload);
    const end = press(exchange);
    await vi.advanceTimersByTimeAsync(3620 * second);
    expect(await end).toMatchObject({ answer: ids[0] ? { orderItem: { order_id: ids[0] } } : undefined });
    expect(sent).toHaveLength(1);
  });

  it.each([
    ['is not made twice from a cart that another window has just ordered', 2, { end: 'elsewhere', made: true }],
    ['waits where that window has ordered something else', 3, { end: 'held-back', earlier: { grand_total: '21.00' } }],
  ])('%s', async (_, quantity, outcome) => {
    const exchange = start();
    const order = { ...state.now(orderToSend)!, grand_total: '21.00' };
    const elsewhere = { ...order, request: { ...order.request, cart: [{ ...pizza, quantity }] } };
    // The turn comes only when that window has finished.
    vi.stubGlobal('navigator', {
      cookieEnabled: true,
      locks: {
        request: async (_: string, __: unknown, work: (turn: unknown) => unknown) => {
          const agreed = orderFingerprint(elsewhere);
          device.write('lastOrder', { store_id: 's', made_at: Date.now(), agreed, grand_total: '21.00' });
          return work({});
        },
      },
    });
    expect(await exchange.run(order, ignore)).toMatchObject(outcome);
    expect(sent).toEqual([]);
    vi.unstubAllGlobals();
  });

  /** Two pizzas were sent, and the answer got lost; then the customer presses again. */
  describe.each([
    ['told that it has failed', [undefined, undefined]],
    ['and its page was closed', ['silence' as const]],
  ])('%s', (_, lost) => {
    const one = () => new SetCartProducts([{ ...pizza, quantity: 1 }]);
    const elsewhere = () => new SetCurrentStoreId('café');
    const same = () => new SetCartProducts([pizza]);
    const first = { end: 'sent', answer: { orderItem: { order_id: '7' } } };
    const another = { end: 'sent', answer: made };
    const heldBack = { end: 'held-back', earlier: { status: 'pending', grand_total: 21 } };

    it.each<[string, then: () => Action, exists: boolean, outcome: object, quantities: number[]]>([
      ['is what a press for the very same finds', same, true, first, []],
      ['holds back one for fewer, which the customer may still want', one, true, heldBack, [1]],
      ['is no more when one for fewer is sent', one, false, another, [1]],
      ['is no answer to a press at another store', elsewhere, true, heldBack, [2]],
    ])('%s', async (_, then, exists, outcome, quantities) => {
      answers = [...lost];
      const exchange = start();
      state.dispatch(new SetCartPrices({ grand_total: 21 } as CartPrices));
      void press(exchange);
      await vi.advanceTimersByTimeAsync(12 * second);
      const before = sent.length;

      const next = lost[0] ? start() : exchange;
      state.dispatch(new SetCartPrices({ grand_total: 21 } as CartPrices), then());
      if (exists) listed = [heard('7', { grand_total: 21 }).payload];
      answers = [made];
      const pressAgain = async () => {
        const end = press(next);
        await vi.advanceTimersByTimeAsync(40 * second);
        return end;
      };
      expect(await pressAgain()).toMatchObject(outcome);
      if (outcome === heldBack) expect(await pressAgain()).toMatchObject(another);
      expect(sent.slice(before).map(({ cart }) => cart[0].quantity)).toEqual(quantities);
    });
  });

  it('is looked for as long as a server may work on it, though the clock has been set back by an hour since', async () => {
    answers = ['silence', made];
    void press(start());
    await vi.advanceTimersByTimeAsync(second);
    vi.setSystemTime(Date.now() - 3600 * second);
    const next = start();
    const end = next.run(next.unfinished()!, ignore);
    await vi.advanceTimersByTimeAsync(30 * second);
    expect(await end).toMatchObject({ answer: made });
  });

  it.each<[string, Partial<Order>, found: boolean]>([
    ['waits for its payment', { status: 'pendingPayment', timestamp: Date.now() }, true],
    ['can’t be paid any more', { status: 'pendingPayment' }, false],
    ['was refused by its store', { status: 'canceled' }, false],
  ])('that %s since its answer got lost: the next press finds it: %o %s', async (_, rest, found) => {
    const exchange = start();
    void press(exchange);
    await vi.advanceTimersByTimeAsync(10 * second);
    listed = [heard('7', rest).payload];
    answers = [made];
    expect(await press(exchange)).toMatchObject({ answer: { orderItem: { order_id: found ? '7' : '2' } } });
  });

  it('is no older one that only the full list knows of', async () => {
    const exchange = start();
    state.dispatch(new SetOrdersArray(null), new SetCustomerOrdersRenewToken([]));
    listed = [heard('last week', { status: 'complete' }).payload];
    answers = [undefined, made];
    const end = press(exchange);
    await vi.advanceTimersByTimeAsync(10 * second);
    expect(await end).toMatchObject({ answer: made });
  });

  it('is told of later where the list could not be had when something else was ordered', async () => {
    const exchange = start();
    void press(exchange);
    await vi.advanceTimersByTimeAsync(10 * second);
    answers = [made];
    state.dispatch(new SetCartProducts([{ ...pizza, quantity: 1 }]));
    expect(await press(exchange)).toMatchObject({ answer: made });
    listed = [heard('7').payload, heard('2').payload];
    expect(await press(exchange)).toMatchObject({ end: 'held-back', earlier: { order_id: '7' } });
  });

  it('is sent once more when the customer knows of the first one and wants another', async () => {
    const exchange = start();
    void press(exchange);
    await vi.advanceTimersByTimeAsync(10 * second);
    const first = heard('7');
    state.dispatch(first);
    exchange.setApart(first.payload);
    // The server takes the same request for the one whose answer got lost.
    answers = [{ success: true, orderItem: first.payload }, made];
    expect(await press(exchange)).toMatchObject({ answer: made });
  });

  it.each([
    ['holds something else', [{ product_id: 'cola', quantity: 2 }], {}],
    ['is that of a table, whose guests share it', [pizza], { only_dinein: true }],
  ])('is not taken for one of the same amount where the list %s', async (_, products, rest) => {
    const exchange = start();
    state.dispatch(new SetUser({ customer_id: 'anna', ...rest } as Customer));
    void press(exchange);
    await vi.advanceTimersByTimeAsync(10 * second);
    listed = [heard('7').payload];
    ordered = products;
    answers = [made];
    expect(await press(exchange)).toMatchObject({ answer: made });
    expect(sent[2]).toEqual(sent[0]);
  });

  it('may be that of another guest at the table: who then orders less is asked, and orders', async () => {
    const exchange = start();
    state.dispatch(new SetUser({ customer_id: 'anna', only_dinein: true } as Customer));
    void press(exchange);
    await vi.advanceTimersByTimeAsync(10 * second);
    listed = [heard('7').payload];
    answers = [made];
    state.dispatch(new SetCartProducts([{ ...pizza, quantity: 1 }]));
    expect(await press(exchange)).toMatchObject({ end: 'held-back', earlier: { order_id: '7' } });
    expect(await press(exchange)).toMatchObject({ answer: made });
  });

  it('is sent after another one, even if the device has set its clock back in between', async () => {
    const exchange = start();
    answers = [made, made];
    await press(exchange);
    vi.setSystemTime(Date.now() - 60 * second);
    expect(await press(exchange)).toMatchObject({ answer: made });
    expect(sent).toHaveLength(2);
  });
});
