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
import { orderToSend } from './in-flight-order';
import { orderFingerprint } from './order-fingerprint';
import { OrderSender } from './order-sender';

const second = 1000;
const pizza = { cart_id: '1', product_id: 'pizza', quantity: 2 } as CartProduct;
const made: CreateOrderResponse = { success: true, orderItem: { order_id: '2' } as Order };
const orderEvent = (order_id: string, rest: Partial<Order> = {}) =>
  new UpdatePendingOrders({
    order_id,
    store_id: 's',
    status: 'pending',
    timestamp: 1,
    selectedPaymentMethodID: 'cash',
    grand_total: 0,
    ...rest,
  });

describe('OrderSender', () => {
  let state: ReturnType<typeof injectState>;
  let storage: LocalStorage;
  /** Responses to the next requests. `undefined` makes the request fail, and `silence` leaves it without a response. */
  let responses: (CreateOrderResponse | Promise<CreateOrderResponse> | undefined | 'silence')[];
  let sent: OrderRequest[];
  /** Orders in the customer's list; `undefined` without a connection. */
  let listed: Order[] | undefined;
  /** Products that the server returns for each order in `listed`. */
  let ordered: Partial<CartProduct>[];

  /** Restarts the app; localStorage stays. */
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
              const response = responses.shift();
              if (response === 'silence') return new Promise(() => undefined);
              return response ? Promise.resolve(response) : Promise.reject(new Error('no connection'));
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
    storage = TestBed.inject(LocalStorage);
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
  const send = (sender: OrderSender, conclude: () => unknown = ignore) => sender.run(state.now(orderToSend)!, conclude);

  beforeEach(() => {
    vi.useFakeTimers();
    [responses, sent, listed, ordered] = [[], [], undefined, [pizza]];
  });

  it('stores the order until its result is known', async () => {
    const sender = start();
    responses = [undefined, made];
    const result = send(sender);
    await vi.advanceTimersByTimeAsync(second);
    expect(sender.unfinishedOrder()).toMatchObject({ customer_id: 'anna', posts: 1 });
    expect(JSON.stringify(storage.read('orderUnderWay'))).not.toContain('token');
    await vi.advanceTimersByTimeAsync(5 * second);
    expect(await result).toMatchObject({ response: made });
    expect(sent[1]).toEqual(sent[0]);
    expect(sender.unfinishedOrder()).toBeUndefined();
  });

  it.each([
    ['made by the first request', 0],
    ['made after two failures', 2],
  ])('after a reload, shows an order %s instead of sending it again', async (_, lost) => {
    responses = [...Array<undefined>(lost), made];
    const first = start();
    if (lost) void send(first);
    await vi.advanceTimersByTimeAsync(60 * second);
    void send(first, () => new Promise(() => undefined));
    await vi.advanceTimersByTimeAsync(second);

    const sender = start();
    const shown = vi.fn();
    await sender.run(sender.unfinishedOrder()!, shown);
    expect(shown).toHaveBeenCalledWith(expect.objectContaining({ response: made }));
    expect(sent).toHaveLength(lost + 1);
    expect(sender.unfinishedOrder()).toBeUndefined();
  });

  it.each<[string, () => void, requests: number, order_id: string | undefined]>([
    ['no second request after an event for this order', () => state.dispatch(orderEvent('7')), 1, '7'],
    [
      'a second request after an event for an order with a different total',
      () => state.dispatch(orderEvent('7', { grand_total: 5 })),
      2,
      '2',
    ],
    ['a second request without an event', () => undefined, 2, '2'],
    [
      'no second request if a different customer has signed in',
      () => state.dispatch(new SetUser({ customer_id: 'ben' } as Customer)),
      1,
      undefined,
    ],
  ])(
    'after a reload, repeats the request for an order only if no WebSocket event reports the order: %s',
    async (_, then, requests, id) => {
      responses = ['silence', made];
      void send(start());
      await vi.advanceTimersByTimeAsync(second);

      const next = start();
      const result = next.run(next.unfinishedOrder()!, ignore);
      await vi.advanceTimersByTimeAsync(10 * second);
      // The app still waits, because the server may be processing the first request.
      expect(sent).toHaveLength(1);
      then();
      await vi.advanceTimersByTimeAsync(20 * second);
      expect(await result).toMatchObject({ ...(id && { response: { orderItem: { order_id: id } } }) });
      expect(sent).toHaveLength(requests);
    },
  );

  it.each([
    ['products with ids', [pizza]],
    ['products without ids', [{ name: 'Pizza' }]],
  ])(
    'finds the order in the customer’s list if neither a response nor a WebSocket event arrives: %s',
    async (_, products) => {
      const sender = start();
      [listed, ordered] = [[orderEvent('7').payload], products];
      const result = send(sender);
      await vi.advanceTimersByTimeAsync(10 * second);
      expect(await result).toMatchObject({ response: { success: true, orderItem: { order_id: '7' } } });
      expect(sent).toHaveLength(1);
    },
  );

  it('does not send an order twice if the first attempt succeeded although the app reported a failure', async () => {
    const sender = start();
    const result = send(sender);
    await vi.advanceTimersByTimeAsync(10 * second);
    expect(await result).toMatchObject({ response: undefined });
    expect(sent).toHaveLength(2);

    listed = [orderEvent('7').payload];
    expect(await send(sender)).toMatchObject({ response: { orderItem: { order_id: '7' } } });
    expect(sent).toHaveLength(2);
    // The next order counts as a new one, although it has the same content.
    responses = [made];
    expect(await send(sender)).toMatchObject({ response: made });
  });

  it('does not set the server time from the response to a repeated request, whose timestamp may be old', async () => {
    const sender = start();
    const [then, result] = [Date.now(), send(sender)];
    await vi.advanceTimersByTimeAsync(3000 * second);
    expect(await result).toMatchObject({ response: undefined });
    responses = [{ success: true, orderItem: { order_id: '7', timestamp: then } as Order }];
    expect(await send(sender)).toMatchObject({ response: { orderItem: { order_id: '7' } } });
    expect(serverTime()).toBe(Date.now());
  });

  it('does not set the server time from a response that arrives after an hour of sleep', async () => {
    const sender = start();
    const orderItem = { order_id: '7', timestamp: Date.now() } as Order;
    responses = [delay(3600 * second).then(() => ({ success: true, orderItem }))];
    const result = send(sender);
    await vi.advanceTimersByTimeAsync(3600 * second);
    expect(await result).toMatchObject({ response: { orderItem } });
    expect(serverTime()).toBe(Date.now());
  });

  const book = (sender: OrderSender, reservation_hour: string) => {
    const order = state.now(orderToSend)!;
    return sender.run({ ...order, request: { ...order.request, reservation_hour } }, ignore);
  };

  it.each([
    ['tells the customer first if it was', [orderEvent('7').payload]],
    ['sends the new booking at once if it was not', []],
  ])(
    'before a new booking, finds out whether an earlier one that got no response was made: %s',
    async (_, listedOrders) => {
      const sender = start();
      const result = book(sender, '10:30');
      await vi.advanceTimersByTimeAsync(10 * second);
      expect(await result).toMatchObject({ response: undefined });

      listed = listedOrders;
      responses = [made];
      const earlier = { type: 'held-back', earlierOrder: { request: { reservation_hour: '10:30' } } };
      if (listedOrders.length) expect(await book(sender, '12:00')).toMatchObject(earlier);
      expect(await book(sender, '12:00')).toMatchObject({ response: made });
      expect(sent.map(({ reservation_hour }) => reservation_hour)).toEqual(['10:30', '10:30', '12:00']);
    },
  );

  it('after a reload, repeats a booking request even if the customer has since booked a second time slot', async () => {
    responses = ['silence', made, { success: true, orderItem: { order_id: '3' } as Order }];
    void book(start(), '10:30');
    await vi.advanceTimersByTimeAsync(second);

    const next = start();
    expect(await book(next, '12:00')).toMatchObject({ response: made });
    listed = [orderEvent('2').payload];
    const result = next.run(next.unfinishedOrder()!, ignore);
    await vi.advanceTimersByTimeAsync(60 * second);
    expect(await result).toMatchObject({ response: { orderItem: { order_id: '3' } } });
    expect(sent.map(({ reservation_hour }) => reservation_hour)).toEqual(['10:30', '12:00', '10:30']);
  });

  it('reports success if a repeated booking is refused because the first request has taken the time slot', async () => {
    const sender = start();
    responses = [undefined, delay(6 * second).then(() => ({ success: false, comment_id: 'slot_not_available' }))];
    const result = send(sender);
    await vi.advanceTimersByTimeAsync(5 * second);
    expect(sent).toHaveLength(2);
    listed = [orderEvent('7').payload];
    await vi.advanceTimersByTimeAsync(second);
    expect(await result).toMatchObject({ response: { success: true, orderItem: { order_id: '7' } } });
  });

  it.each([
    ['returns the order if it exists', ['7']],
    ['reports a failure if it does not', []],
  ])(
    'looks for the order instead of sending it again if the app restarts three minutes after the request: %s',
    async (_, ids) => {
      responses = ['silence'];
      void send(start());
      await vi.advanceTimersByTimeAsync(180 * second);
      const next = start();
      listed = ids.map(order_id => orderEvent(order_id).payload);
      const result = next.run(next.unfinishedOrder()!, ignore);
      await vi.advanceTimersByTimeAsync(10 * second);
      expect(await result).toMatchObject({ response: ids[0] ? { orderItem: { order_id: ids[0] } } : undefined });
      expect(sent).toHaveLength(1);
      expect(next.unfinishedOrder()).toBeUndefined();
    },
  );

  it('after a failed request, finds the order in the customer’s list even if its status is already "complete"', async () => {
    const sender = start();
    listed = [orderEvent('7', { status: 'complete', timestamp: Date.now() }).payload];
    const result = send(sender);
    await vi.advanceTimersByTimeAsync(10 * second);
    expect(await result).toMatchObject({ response: { orderItem: { order_id: '7' } } });
    expect(sent).toHaveLength(1);
  });

  it.each([
    ['returns the order if it exists', ['7']],
    ['reports a failure if it does not', []],
  ])(
    'looks for the order instead of sending it again if the phone sleeps for an hour during the request: %s',
    async (_, ids) => {
      const sender = start();
      const delayedFailure = delay(3600 * second).then((): CreateOrderResponse => {
        throw new Error('no connection');
      });
      responses = [delayedFailure, made];
      listed = ids.map(order_id => orderEvent(order_id, { status: 'complete', timestamp: Date.now() }).payload);
      const result = send(sender);
      await vi.advanceTimersByTimeAsync(3620 * second);
      expect(await result).toMatchObject({ response: ids[0] ? { orderItem: { order_id: ids[0] } } : undefined });
      expect(sent).toHaveLength(1);
    },
  );

  it.each([
    ['reports an identical order as sent', 2, { type: 'finished-elsewhere', isMade: true }],
    ['asks for confirmation of a different order', 3, { type: 'held-back', earlierOrder: { grand_total: '21.00' } }],
  ])('does not send an order right after another window has sent one: %s', async (_, quantity, outcome) => {
    const sender = start();
    const order = { ...state.now(orderToSend)!, grand_total: '21.00' };
    const elsewhere = { ...order, request: { ...order.request, cart: [{ ...pizza, quantity }] } };
    // The lock is granted only after the other window has finished.
    vi.stubGlobal('navigator', {
      cookieEnabled: true,
      locks: {
        request: async (_: string, __: unknown, work: (turn: unknown) => unknown) => {
          const agreed = orderFingerprint(elsewhere);
          storage.write('lastOrder', { store_id: 's', made_at: Date.now(), agreed, grand_total: '21.00' });
          return work({});
        },
      },
    });
    expect(await sender.run(order, ignore)).toMatchObject(outcome);
    expect(sent).toEqual([]);
  });

  /** An order for two pizzas was sent, but its response was lost. Then the customer orders again. */
  describe.each([
    ['after a reported failure', [undefined, undefined]],
    ['after the page was closed', ['silence' as const]],
  ])('when the customer orders again %s', (_, lost) => {
    const smallerCart = () => new SetCartProducts([{ ...pizza, quantity: 1 }]);
    const elsewhere = () => new SetCurrentStoreId('café');
    const sameCart = () => new SetCartProducts([pizza]);
    const firstOrder = { type: 'sent', response: { orderItem: { order_id: '7' } } };
    const another = { type: 'sent', response: made };
    const heldBack = { type: 'held-back', earlierOrder: { status: 'pending', grand_total: 21 } };

    it.each<[string, then: () => Action, exists: boolean, outcome: object, quantities: number[]]>([
      ['returns it for the same cart', sameCart, true, firstOrder, []],
      ['asks for confirmation of a smaller order', smallerCart, true, heldBack, [1]],
      ['sends a smaller order if the first one has failed', smallerCart, false, another, [1]],
      ['asks for confirmation of an order at another store', elsewhere, true, heldBack, [2]],
    ])('finds out whether the first order was made, then %s', async (_, then, exists, outcome, quantities) => {
      responses = [...lost];
      const sender = start();
      state.dispatch(new SetCartPrices({ grand_total: 21 } as CartPrices));
      void send(sender);
      await vi.advanceTimersByTimeAsync(12 * second);
      const before = sent.length;

      const next = lost[0] ? start() : sender;
      state.dispatch(new SetCartPrices({ grand_total: 21 } as CartPrices), then());
      if (exists) listed = [orderEvent('7', { grand_total: 21 }).payload];
      responses = [made];
      const pressAgain = async () => {
        const result = send(next);
        await vi.advanceTimersByTimeAsync(40 * second);
        return result;
      };
      expect(await pressAgain()).toMatchObject(outcome);
      if (outcome === heldBack) expect(await pressAgain()).toMatchObject(another);
      expect(sent.slice(before).map(({ cart }) => cart[0].quantity)).toEqual(quantities);
    });
  });

  it('waits at most 30 seconds after a reload before it repeats a request, even if the clock was set back', async () => {
    responses = ['silence', made];
    void send(start());
    await vi.advanceTimersByTimeAsync(second);
    vi.setSystemTime(Date.now() - 3600 * second);
    const next = start();
    const result = next.run(next.unfinishedOrder()!, ignore);
    await vi.advanceTimersByTimeAsync(30 * second);
    expect(await result).toMatchObject({ response: made });
  });

  it.each<[string, Partial<Order>, found: boolean]>([
    ['it can still be paid', { status: 'pendingPayment', timestamp: Date.now() }, true],
    ['it can’t be paid any more', { status: 'pendingPayment' }, false],
    ['the store has canceled it', { status: 'canceled' }, false],
  ])(
    'when the customer retries, returns the order from their list only if it is still valid: %s',
    async (_, rest, found) => {
      const sender = start();
      void send(sender);
      await vi.advanceTimersByTimeAsync(10 * second);
      listed = [orderEvent('7', rest).payload];
      responses = [made];
      expect(await send(sender)).toMatchObject({ response: { orderItem: { order_id: found ? '7' : '2' } } });
    },
  );

  it('does not mistake an order from last week for the new one if the list of orders loads late', async () => {
    const sender = start();
    state.dispatch(new SetOrdersArray(null), new SetCustomerOrdersRenewToken([]));
    listed = [orderEvent('last week', { status: 'complete' }).payload];
    responses = [undefined, made];
    const result = send(sender);
    await vi.advanceTimersByTimeAsync(10 * second);
    expect(await result).toMatchObject({ response: made });
  });

  it('asks for confirmation before the next order if an order that seemed to fail has appeared in the list', async () => {
    const sender = start();
    void send(sender);
    await vi.advanceTimersByTimeAsync(10 * second);
    responses = [made];
    state.dispatch(new SetCartProducts([{ ...pizza, quantity: 1 }]));
    expect(await send(sender)).toMatchObject({ response: made });
    listed = [orderEvent('7').payload, orderEvent('2').payload];
    expect(await send(sender)).toMatchObject({ type: 'held-back', earlierOrder: { order_id: '7' } });
  });

  it('sends a second identical order if the customer has confirmed it', async () => {
    const sender = start();
    void send(sender);
    await vi.advanceTimersByTimeAsync(10 * second);
    const first = orderEvent('7');
    state.dispatch(first);
    sender.acknowledge(first.payload);
    // The server mistakes the identical request for a repetition of the first one.
    responses = [{ success: true, orderItem: first.payload }, made];
    expect(await send(sender)).toMatchObject({ response: made });
  });

  it.each([
    ['it contains different products', [{ product_id: 'cola', quantity: 2 }], {}],
    ['it may belong to another guest at the table', [pizza], { only_dinein: true }],
  ])(
    'when the customer retries, sends the order if the listed order with this total may be a different one: %s',
    async (_, products, rest) => {
      const sender = start();
      state.dispatch(new SetUser({ customer_id: 'anna', ...rest } as Customer));
      void send(sender);
      await vi.advanceTimersByTimeAsync(10 * second);
      listed = [orderEvent('7').payload];
      ordered = products;
      responses = [made];
      expect(await send(sender)).toMatchObject({ response: made });
      expect(sent[2]).toEqual(sent[0]);
    },
  );

  it('asks a guest at a table for confirmation if the earlier order may belong to another guest', async () => {
    const sender = start();
    state.dispatch(new SetUser({ customer_id: 'anna', only_dinein: true } as Customer));
    void send(sender);
    await vi.advanceTimersByTimeAsync(10 * second);
    listed = [orderEvent('7').payload];
    responses = [made];
    state.dispatch(new SetCartProducts([{ ...pizza, quantity: 1 }]));
    expect(await send(sender)).toMatchObject({ type: 'held-back', earlierOrder: { order_id: '7' } });
    expect(await send(sender)).toMatchObject({ response: made });
  });

  it('does not mistake a second order for a repetition of the first if the clock was set back between them', async () => {
    const sender = start();
    responses = [made, made];
    await send(sender);
    vi.setSystemTime(Date.now() - 60 * second);
    expect(await send(sender)).toMatchObject({ response: made });
    expect(sent).toHaveLength(2);
  });
});
