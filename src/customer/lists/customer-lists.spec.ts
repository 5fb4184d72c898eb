import { TestBed } from '@angular/core/testing';
import { provideStore } from '@ngrx/store';
import { provideTranslateService } from '@ngx-translate/core';
import { EMPTY, Subject } from 'rxjs';
import { DataStorageService } from '../../core/data/data-storage';
import type { Order } from '../../core/records/order';
import { SetCurrentStoreId, SetStores } from '../../core/store/app';
import { SetInternetConnectedFlag, SetQvToken, SetUser } from '../../core/store/auth';
import { reducers } from '../../core/store/root';
import { injectState } from '../../core/store/state';
import { Channel, type ChannelKind } from '../channel/channel';
import { Session } from '../session/session';
import { CustomerLists } from './customer-lists';

const newOrder: Order = { order_id: '7', store_id: 'harbour', timestamp: 1, status: 'pendingPayment' };

describe('CustomerLists', () => {
  let state: ReturnType<typeof injectState>;
  let opened: Subject<ChannelKind>;
  let alive: Subject<void>;
  const getUserOrders = vi.fn(async () => ({ success: true, data: [] as Order[] }));
  const renewCustomer = vi.fn();
  let lists: CustomerLists;
  const wait = (seconds: number) => vi.advanceTimersByTimeAsync(seconds * 1000);

  beforeEach(() => {
    vi.useFakeTimers();
    vi.clearAllMocks();
    opened = new Subject();
    alive = new Subject();
    TestBed.configureTestingModule({
      providers: [
        provideStore(reducers),
        provideTranslateService(),
        { provide: DataStorageService, useValue: { getUserOrders } },
        { provide: Channel, useValue: { opened, alive, timedOut: EMPTY } },
        { provide: Session, useValue: { renewCustomer } },
      ],
    });
    state = TestBed.runInInjectionContext(injectState);
    lists = TestBed.inject(CustomerLists);
    lists.startListening();
    state.dispatch(new SetStores([{ store_id: 'harbour' }]), new SetCurrentStoreId('harbour'));
  });

  it.each<[string, [after: number, kind: ChannelKind][], number, firstResponse?: 'loaded' | 'refused']>([
    ['not at the first connection', [[1, 'customer']], 0, 'loaded'],
    ['not at the first connection, even if the server refused a list', [[1, 'customer']], 0, 'refused'],
    ['at the first connection if a list got no response', [[1, 'customer']], 1],
    ['at the first connection if it opens after 30 seconds', [[30, 'customer']], 1],
    [
      'at the second connection',
      [
        [1, 'customer'],
        [1, 'customer'],
      ],
      1,
    ],
    ['only once after several short connections', Array(5).fill([1, 'customer']), 1],
    ['not at a connection for guests', [[30, 'anonymous']], 0],
  ])(
    'after connecting, reloads the customer’s lists only if they may be outdated: %s',
    async (_, openings, reloadCount, firstResponse) => {
      state.dispatch(new SetQvToken('abc'), new SetUser({ customer_id: 'anna', mobile: '' }));
      // Without `firstResponse`, the first request fails.
      if (!firstResponse) getUserOrders.mockRejectedValueOnce(new Error('down'));
      if (firstResponse === 'refused') getUserOrders.mockResolvedValueOnce({ success: false, data: [] });
      await lists.loadOrders();
      getUserOrders.mockClear();
      await wait(0);
      for (const [after, kind] of openings) {
        await wait(after);
        opened.next(kind);
      }
      await wait(60);
      expect([renewCustomer.mock.calls.length, getUserOrders.mock.calls.length]).toEqual([reloadCount, reloadCount]);
    },
  );

  it('reloads the orders every 30 seconds until the WebSocket delivers messages, and on return to the app', async () => {
    const isHidden = vi.spyOn(document, 'hidden', 'get');
    const reloadsWithin = async (seconds: number) => {
      getUserOrders.mockClear();
      await wait(seconds);
      return getUserOrders.mock.calls.length;
    };
    const switchApp = (hidden: boolean) => {
      isHidden.mockReturnValue(hidden);
      document.dispatchEvent(new Event('visibilitychange'));
    };
    state.dispatch(new SetUser({ customer_id: 'anna', mobile: '' }));
    await lists.loadOrders();
    state.dispatch(new SetInternetConnectedFlag(false));
    expect(await reloadsWithin(61)).toBe(2);
    switchApp(true);
    expect(await reloadsWithin(60)).toBe(0);
    switchApp(false);
    expect(await reloadsWithin(10)).toBe(1);
    // Some antivirus programs let the WebSocket open, but hold back its messages.
    state.dispatch(new SetInternetConnectedFlag(true));
    expect(await reloadsWithin(60)).toBe(2);
    alive.next();
    expect(await reloadsWithin(60)).toBe(0);
  });

  it('ignores a late response to an earlier request', async () => {
    state.dispatch(new SetUser({ customer_id: 'anna', mobile: '' }));
    const oldList = { success: true, data: [] };
    getUserOrders.mockReturnValueOnce(new Promise(resolve => setTimeout(resolve, 1000, oldList)));
    void lists.loadOrders();
    getUserOrders.mockResolvedValueOnce({ success: true, data: [newOrder] });
    await lists.loadOrders();
    await wait(1);
    expect(state.now(({ orders }) => orders.ordersArray)).toEqual([newOrder]);
  });

  it.each<[string, Order[], Order['status']]>([
    ['adds it to an older list', [], 'pendingPayment'],
    ['keeps the status in a newer list', [{ ...newOrder, status: 'processing' }], 'processing'],
  ])('after a new order, %s that was loading meanwhile', async (_, data, status) => {
    state.dispatch(new SetUser({ customer_id: 'anna', mobile: '' }));
    getUserOrders.mockResolvedValueOnce({ success: true, data });
    const response = lists.loadOrders();
    lists.addOrder(newOrder);
    await response;
    expect(state.now(({ orders }) => orders.ordersArray)).toEqual([{ ...newOrder, status }]);
  });
});
