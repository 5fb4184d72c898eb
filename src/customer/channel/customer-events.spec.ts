import { TestBed } from '@angular/core/testing';
import { provideRouter } from '@angular/router';
import { provideIonicAngular } from '@ionic/angular/provide';
import { provideStore } from '@ngrx/store';
import { provideTranslateService } from '@ngx-translate/core';
import { delay } from 'es-toolkit';
import { Subject } from 'rxjs';
import { DataStorageService } from '../../core/data/data-storage';
import type { SocketRequest, UserEvent } from '../../core/records/channel';
import type { Order, OrderStatus } from '../../core/records/order';
import type { Store } from '../../core/records/store';
import { SetCurrentStoreId, SetStores } from '../../core/store/app';
import { ClearUser, SetQvToken, SetUser } from '../../core/store/auth';
import { SetTriggerCouponRuleIdCheck } from '../../core/store/loyalty';
import { CheckPendingOrdersFromFetch, SetKlarnaPopupOpen, SetOrdersArray } from '../../core/store/orders';
import { reducers } from '../../core/store/root';
import { injectState } from '../../core/store/state';
import { PaymentPopups } from '../bank/payment-popups';
import { CouponCodes } from '../coupon-codes/coupon-codes';
import { CustomerLists } from '../lists/customer-lists';
import { Channel } from './channel';
import { CustomerEvents } from './customer-events';

const order = (order_id: string, more: Partial<Order> = {}): Order => ({
  order_id,
  store_id: 'harbour',
  status: 'pending',
  timestamp: 1000,
  ...more,
});
const paid = { payment_id: 'p', selectedPaymentMethodID: 'klarna' } as const;

describe('for a signed-in customer', () => {
  let state: ReturnType<typeof injectState>;
  let isChannelOpen: boolean;
  let requestCount: number;
  let sentRequests: SocketRequest[];
  let opened: Subject<string>;
  let emit: (event: UserEvent) => void;
  /** Resolves the pending request for a list. */
  let respond: (list: object) => void;
  const currentState = () => state.now(all => all);
  const requestCoupon = (coupon_code: string, type: 'coupon_rule_id' | 'partner_coupon_id' = 'coupon_rule_id') =>
    state.dispatch(new SetTriggerCouponRuleIdCheck({ timestamp: 1, coupon_code, type }));
  const listedOrders = () => currentState().orders.ordersArray?.map(({ order_id, status }) => `${order_id} ${status}`);

  beforeEach(() => {
    isChannelOpen = true;
    requestCount = 0;
    sentRequests = [];
    opened = new Subject();
    const customer = new Subject<UserEvent>();
    emit = event => customer.next(event);
    const channel = {
      events: { customer },
      opened,
      alive: new Subject(),
      refused: new Subject(),
      sendNow: (_: string, request: SocketRequest) => isChannelOpen && sentRequests.push(request) > 0,
    };
    const pendingResponse = () => new Promise(done => (respond = done));
    const getCustomerData = () => {
      requestCount++;
      return new Promise(() => undefined);
    };
    TestBed.configureTestingModule({
      providers: [
        provideIonicAngular(),
        provideRouter([]),
        provideStore(reducers),
        provideTranslateService(),
        {
          provide: DataStorageService,
          useValue: { getCustomerData, getUserOrders: pendingResponse, fetchReservations: pendingResponse },
        },
        { provide: Channel, useValue: channel },
      ],
    });
    state = TestBed.runInInjectionContext(injectState);
    TestBed.inject(CustomerEvents).startListening();
    TestBed.inject(CouponCodes).startListening();
    TestBed.inject(PaymentPopups).startListening();
    const companies = [{ vatNumber: '1', migration_customer_id: 'bakery' }];
    state.dispatch(new SetQvToken('abc'), new SetUser({ customer_id: 'Anna', mobile: '690', invoiceData: companies }));
    state.dispatch(new SetOrdersArray([order('1')]), new CheckPendingOrdersFromFetch([order('1')]));
    state.dispatch(new SetKlarnaPopupOpen(true));
  });

  /** Emits an event and returns whether the payment page is still open afterwards. */
  const isPageOpenAfter = async (event: UserEvent) => {
    emit(event);
    await delay(0);
    return currentState().orders.klarnaPopupOpen;
  };

  it('closes the payment page when a known order is paid', async () => {
    expect(await isPageOpenAfter({ event: 'order', order: order('2', paid) })).toBe(true);
    expect(await isPageOpenAfter({ event: 'order', order: order('1', { ...paid, payment_id: undefined }) })).toBe(true);
    expect(await isPageOpenAfter({ event: 'order', order: order('1', paid) })).toBe(false);
  });

  it.each<OrderStatus>(['pending', 'processing', 'complete'])(
    'closes the payment page after a reconnection if the order was paid meanwhile and is now %s',
    async status => {
      emit({ event: 'order', order: order('2', paid) });
      const [unpaidOrder, paidOrder] = [order('1'), order('2', paid)];
      const reconnection = { event: 'renew_token', qv_token: 'abc' } as const;
      expect(await isPageOpenAfter({ ...reconnection, orders: [unpaidOrder, paidOrder] })).toBe(true);
      expect(await isPageOpenAfter({ ...reconnection, orders: [order('1', { ...paid, status }), paidOrder] })).toBe(
        false,
      );
    },
  );

  it('updates the list of orders and the pending orders when an order changes', () => {
    emit({ event: 'order', order: order('2') });
    emit({ event: 'order', order: order('1', { status: 'complete' }) });
    expect(listedOrders()).toEqual(['1 complete', '2 pending']);
    expect(currentState().pendingOrders.pendingOrders.map(({ order_id }) => order_id)).toEqual(['2']);
  });

  it('keeps the payment page of one order open when a different order is paid', async () => {
    const ownOrder = order('3', { status: 'pendingPayment' });
    const payment = {
      gateway: { id: 'klarna', store_id: 'harbour' },
      purpose: 'order',
      order: ownOrder,
      amount: 5,
    } as const;
    state.dispatch(new CheckPendingOrdersFromFetch([order('1'), ownOrder]));
    TestBed.inject(PaymentPopups).currentPayment.set(payment);
    expect(await isPageOpenAfter({ event: 'order', order: order('1', paid) })).toBe(true);
    expect(await isPageOpenAfter({ event: 'order', order: order('3', paid) })).toBe(false);
  });

  it('at a store with prices by company, ignores orders of companies that aren’t the customer’s', () => {
    const store: Store = { store_id: 'harbour', vatBasedCustomerProductsActive: true };
    state.dispatch(new SetStores([store]), new SetCurrentStoreId('harbour'));
    const [privateOrder, ownOrder, foreignOrder] = [
      order('1', { status: 'processing' }),
      order('2', { migration_customer_id: 'bakery' }),
      order('3', { migration_customer_id: 'x' }),
    ];
    for (const newOrder of [privateOrder, ownOrder, foreignOrder]) emit({ event: 'order', order: newOrder });
    expect(listedOrders()).toEqual(['1 processing', '2 pending']);

    emit({ event: 'renew_token', qv_token: 'abc', orders: [privateOrder, ownOrder, foreignOrder] });
    expect(currentState().auth.customerOrders).toEqual([privateOrder, ownOrder]);
    expect(currentState().pendingOrders.pendingOrders).toEqual([privateOrder, ownOrder]);

    // Customers without a company can order there, too.
    state.dispatch(new SetUser({ customer_id: 'Anna', mobile: '690', invoiceData: [] }));
    emit({ event: 'renew_token', qv_token: 'abc', orders: [order('1', { status: 'complete' })] });
    expect(currentState().auth.customerOrders).toMatchObject([{ status: 'complete' }]);
    expect(currentState().pendingOrders.pendingOrders).toEqual([]);
  });

  it('updates token and orders after a reconnection', () => {
    emit({ event: 'renew_token', qv_token: 'newer', orders: [order('1', { status: 'complete' })] });
    expect(listedOrders()).toEqual(['1 complete']);
    expect(currentState().auth).toMatchObject({ qv_token: 'newer', kioskCustomerOrders: [] });
  });

  it('ignores orders after a sign-out in another window', () => {
    emit({ event: 'renew_token', qv_token: 'newer' });
    localStorage.removeItem('qv_token');
    emit({ event: 'renew_token', qv_token: 'newest', orders: [order('1')], kiosk_orders: [order('2')] });
    const { auth, pendingOrders } = currentState();
    expect([auth.customerOrders, auth.kioskCustomerOrders, pendingOrders.pendingOrders]).toEqual([null, null, []]);
  });

  it('keeps changes that arrive while the list of orders is loading', async () => {
    const lists = TestBed.inject(CustomerLists);
    const booking = { res_id: '7', store_id: 'harbour', order_id: '1' } as const;
    state.dispatch(new SetStores([{ store_id: 'harbour' }]), new SetCurrentStoreId('harbour'));
    const loading = lists.loadOrders();
    emit({ event: 'order', order: order('1', { status: 'complete' }) });
    emit({ event: 'order', order: order('2') });
    respond({ success: true, data: [order('1')] });
    await loading;
    expect(listedOrders()).toEqual(['1 complete', '2 pending']);
    expect(currentState().pendingOrders.pendingOrders.map(({ order_id }) => order_id)).toEqual(['2']);

    const loadingReservations = lists.loadReservations();
    emit({ event: 'reservation-updated', data: { ...booking, res_status: 'pending' } });
    emit({ event: 'order', order: order('1', { reservation_id: '7' }) });
    respond({ success: true, reservations: [{ ...booking, res_status: 'pendingPayment' }] });
    await loadingReservations;
    expect(currentState().reservations.reservations).toMatchObject([
      { res_status: 'pending', order_status: 'pending' },
    ]);
  });

  it.each(['renew_token', 'invalid_token'] as const)(
    'checks a refused token by loading the customer’s record: event "%s"',
    event => {
      emit({ event });
      expect(requestCount).toBe(1);
    },
  );

  it('ignores the saved cards of another customer', () => {
    emit({ event: 'customer_cards', customer_id: 'Nikos', cards: [{ timestamp: 1 }] });
    expect(state.user()?.cards).toBeUndefined();
  });

  it('marks saved cards of the gateway "viva" as invalid, because they can’t be charged again', () => {
    const card = { timestamp: 1, paymentGateway: 'viva' } as const;
    emit({ event: 'customer_cards', customer_id: 'Anna', cards: [card] });
    expect(state.user()?.cards).toEqual([{ ...card, invalid: true }]);
  });

  it('sends a coupon code as soon as the channel opens, and forgets it when the server confirms it', async () => {
    isChannelOpen = false;
    requestCoupon('pie');
    await delay(0);
    isChannelOpen = true;
    opened.next('customer');
    expect(sentRequests).toEqual([{ type: 'check_coupon_rule_id', coupon_rule_id: 'pie' }]);

    emit({ event: 'check_coupon_rule_id_response' });
    expect(currentState().customerCoupons.triggerCouponCodeCheckObject?.coupon_code).toBeNull();
  });

  it('forgets a code of the type `partner_coupon_id` once it is sent, because the server never confirms it', async () => {
    requestCoupon('tea', 'partner_coupon_id');
    await delay(0);
    expect(sentRequests).toEqual([{ type: 'qv_users_partner_coupon_code', partner_coupon_id: 'tea' }]);
    expect(currentState().customerCoupons.triggerCouponCodeCheckObject?.coupon_code).toBeNull();
  });

  it('sends one coupon code every five seconds, and all unconfirmed codes again after a reconnection', async () => {
    vi.useFakeTimers();
    const codes = () => sentRequests.map(request => 'coupon_rule_id' in request && request.coupon_rule_id);
    isChannelOpen = false;
    for (const code of ['pie', 'tea', 'pie']) requestCoupon(code);
    await vi.advanceTimersByTimeAsync(100);
    isChannelOpen = true;
    opened.next('customer');
    expect(codes()).toEqual(['pie']);
    await vi.advanceTimersByTimeAsync(5000);
    expect(codes()).toEqual(['pie', 'tea']);
    opened.next('customer');
    await vi.advanceTimersByTimeAsync(10_000);
    expect(codes()).toEqual(['pie', 'tea', 'pie', 'tea']);
    vi.useRealTimers();
  });

  it('sends no coupon codes of a customer who has signed out', async () => {
    vi.useFakeTimers();
    requestCoupon('pie');
    await vi.advanceTimersByTimeAsync(100);
    requestCoupon('cake');
    state.dispatch(new ClearUser());
    await vi.advanceTimersByTimeAsync(5000);
    opened.next('customer');
    expect(sentRequests).toEqual([{ type: 'check_coupon_rule_id', coupon_rule_id: 'pie' }]);
    vi.useRealTimers();
  });
});
