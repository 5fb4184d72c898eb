import { TestBed } from '@angular/core/testing';
import { provideRouter } from '@angular/router';
import { provideIonicAngular } from '@ionic/angular/provide';
import { provideStore } from '@ngrx/store';
import { provideTranslateService } from '@ngx-translate/core';
import { Subject } from 'rxjs';
import { DataStorageService } from '../../core/data/data-storage';
import type { SocketRequest, UserEvent } from '../../core/records/channel';
import type { Order } from '../../core/records/order';
import type { Store } from '../../core/records/store';
import { useSettings } from '../../core/settings';
import { SetCurrentStoreId, SetStores } from '../../core/store/app';
import { ClearUser, SetQvToken, SetUser } from '../../core/store/auth';
import { SetTriggerCouponRuleIdCheck } from '../../core/store/loyalty';
import { SetKlarnaPopupOpen, SetOrdersArray } from '../../core/store/orders';
import { reducers } from '../../core/store/root';
import { injectState } from '../../core/store/state';
import { PaymentPopups } from '../bank/payment-popups';
import { CouponCodes } from '../coupon-codes/coupon-codes';
import { CustomerLists } from '../lists/customer-lists';
import { Channel } from './channel';
import { CustomerEvents } from './customer-events';

const settled = () => new Promise(resolve => setTimeout(resolve));
const order = (order_id: string, more: Partial<Order> = {}): Order => ({
  order_id,
  store_id: 'harbour',
  status: 'pending',
  timestamp: 1000,
  ...more,
});
const paid = { payment_id: 'p', selectedPaymentMethodID: 'klarna' } as const;

describe('the handler of customer events', () => {
  let state: ReturnType<typeof injectState>;
  let up: boolean;
  let asked: number;
  let sent: SocketRequest[];
  let opened: Subject<string>;
  let say: (event: UserEvent) => void;
  /** Resolves the pending request for a list. */
  let answer: (list: object) => void;
  const now = () => state.now(all => all);
  const orders = () => now().orders.ordersArray?.map(({ order_id, status }) => `${order_id} ${status}`);

  beforeEach(() => {
    useSettings({});
    localStorage.clear();
    up = true;
    asked = 0;
    sent = [];
    opened = new Subject();
    const customer = new Subject<UserEvent>();
    say = event => customer.next(event);
    const channel = {
      heard: { customer },
      opened,
      alive: new Subject(),
      refused: new Subject(),
      sendNow: (_: string, request: SocketRequest) => up && sent.push(request) > 0,
    };
    const late = () => new Promise(done => (answer = done));
    const getCustomerData = () => {
      asked++;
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
          useValue: { getCustomerData, getUserOrders: late, fetchReservations: late },
        },
        { provide: Channel, useValue: channel },
      ],
    });
    state = TestBed.runInInjectionContext(injectState);
    TestBed.inject(CustomerEvents).startListening();
    TestBed.inject(CouponCodes).startListening();
    const companies = [{ vatNumber: '1', migration_customer_id: 'bakery' }];
    state.dispatch(new SetQvToken('abc'), new SetUser({ customer_id: 'Anna', mobile: '690', invoiceData: companies }));
    state.dispatch(new SetOrdersArray([order('1')]), new SetKlarnaPopupOpen(true));
  });

  it('updates orders, and closes the payment page once a listed order is paid', () => {
    say({ event: 'order', order: order('2', paid) });
    expect(now().orders.klarnaPopupOpen).toBe(true);
    say({ event: 'order', order: order('1', { ...paid, payment_id: undefined }) });
    expect(now().orders.klarnaPopupOpen).toBe(true);
    say({ event: 'order', order: order('1', paid) });
    expect(now().orders.klarnaPopupOpen).toBe(false);

    say({ event: 'order', order: order('1', { status: 'complete' }) });
    expect(orders()).toEqual(['1 complete', '2 pending']);
    expect(now().pendingOrders.pendingOrders.map(({ order_id }) => order_id)).toEqual(['2']);
  });

  it('keeps the payment page open when another order of the same account is paid', () => {
    const own = order('3', { status: 'pendingPayment' });
    const payment = {
      gateway: { id: 'klarna', store_id: 'harbour' },
      purpose: 'order',
      order: own,
      amount: 5,
    } as const;
    state.dispatch(new SetOrdersArray([order('1'), own]));
    TestBed.inject(PaymentPopups).underWay.set(payment);
    say({ event: 'order', order: order('1', paid) });
    expect(now().orders.klarnaPopupOpen).toBe(true);
    say({ event: 'order', order: order('3', paid) });
    expect(now().orders.klarnaPopupOpen).toBe(false);
  });

  it('ignores orders of foreign companies at stores with prices by company', () => {
    const store: Store = { store_id: 'harbour', vatBasedCustomerProductsActive: true };
    state.dispatch(new SetStores([store]), new SetCurrentStoreId('harbour'));
    const [mine, other] = [order('2', { migration_customer_id: 'bakery' }), order('3', { migration_customer_id: 'x' })];
    for (const one of [mine, other]) say({ event: 'order', order: one });
    expect(orders()).toEqual(['1 pending', '2 pending']);

    say({ event: 'renew_token', qv_token: 'abc', orders: [mine, other] });
    expect(now().auth.customerOrders).toEqual([mine]);
  });

  it('updates token and orders after a reconnection', () => {
    say({ event: 'renew_token', qv_token: 'newer', orders: [order('1', { status: 'complete' })] });
    expect(orders()).toEqual(['1 complete']);
    expect(now().auth.qv_token).toBe('newer');
  });

  it('ignores orders after another window has signed out', () => {
    say({ event: 'renew_token', qv_token: 'newer' });
    localStorage.removeItem('qv_token');
    say({ event: 'renew_token', qv_token: 'newest', orders: [order('1')], kiosk_orders: [order('2')] });
    const { auth, pendingOrders } = now();
    expect([auth.customerOrders, auth.kioskCustomerOrders, pendingOrders.pendingOrders]).toEqual([null, null, []]);
  });

  it('keeps changes that arrive while an older list is loading', async () => {
    const lists = TestBed.inject(CustomerLists);
    const booking = { res_id: '7', store_id: 'harbour', order_id: '1' } as const;
    state.dispatch(new SetStores([{ store_id: 'harbour' }]), new SetCurrentStoreId('harbour'));
    const late = lists.loadOrders();
    say({ event: 'order', order: order('1', { status: 'complete' }) });
    say({ event: 'order', order: order('2') });
    answer({ success: true, data: [order('1')] });
    await late;
    expect(orders()).toEqual(['1 complete', '2 pending']);
    expect(now().pendingOrders.pendingOrders.map(({ order_id }) => order_id)).toEqual(['2']);

    const first = lists.loadReservations();
    say({ event: 'reservation-updated', data: { ...booking, res_status: 'pending' } });
    say({ event: 'order', order: order('1', { reservation_id: '7' }) });
    answer({ success: true, reservations: [{ ...booking, res_status: 'pendingPayment' }] });
    await first;
    expect(now().reservations.reservations).toMatchObject([{ res_status: 'pending', order_status: 'pending' }]);
  });

  it.each(['renew_token', 'invalid_token'] as const)(
    'requests the customer after the event "%s" has refused the token',
    event => {
      say({ event });
      expect(asked).toBe(1);
    },
  );

  it('accepts saved cards of the signed-in customer only, and marks unusable ones', () => {
    const cards = [{ timestamp: 1, paymentGateway: 'viva' }] as const;
    say({ event: 'customer_cards', customer_id: 'Nikos', cards: [...cards] });
    expect(state.user()?.cards).toBeUndefined();
    say({ event: 'customer_cards', customer_id: 'Anna', cards: [...cards] });
    expect(state.user()?.cards).toEqual([{ ...cards[0], invalid: true }]);
  });

  it('requests the coupon of a code once the channel is open, and a partner coupon only once', async () => {
    const want = (coupon_code: string, type: 'coupon_rule_id' | 'partner_coupon_id') =>
      state.dispatch(new SetTriggerCouponRuleIdCheck({ timestamp: 1, coupon_code, type }));
    up = false;
    want('pie', 'coupon_rule_id');
    await settled();
    up = true;
    opened.next('customer');
    expect(sent).toEqual([{ type: 'check_coupon_rule_id', coupon_rule_id: 'pie' }]);

    say({ event: 'check_coupon_rule_id_response' });
    expect(now().customerCoupons.triggerCouponCodeCheckObject?.coupon_code).toBeNull();
    want('tea', 'partner_coupon_id');
    await settled();
    expect(sent.slice(1)).toEqual([{ type: 'qv_users_partner_coupon_code', partner_coupon_id: 'tea' }]);
    expect(now().customerCoupons.triggerCouponCodeCheckObject?.coupon_code).toBeNull();
  });

  it('sends codes five seconds apart, and drops them after a sign-out', async () => {
    vi.useFakeTimers();
    const want = (coupon_code: string) =>
      state.dispatch(new SetTriggerCouponRuleIdCheck({ timestamp: 1, coupon_code, type: 'coupon_rule_id' }));
    const codes = () => sent.map(request => 'coupon_rule_id' in request && request.coupon_rule_id);
    up = false;
    for (const code of ['pie', 'tea', 'pie']) want(code);
    await vi.advanceTimersByTimeAsync(100);
    up = true;
    opened.next('customer');
    expect(codes()).toEqual(['pie']);
    await vi.advanceTimersByTimeAsync(5000);
    expect(codes()).toEqual(['pie', 'tea']);

    say({ event: 'check_coupon_rule_id_response' });
    want('cake');
    state.dispatch(new ClearUser());
    await vi.advanceTimersByTimeAsync(5000);
    opened.next('customer');
    expect(codes()).toEqual(['pie', 'tea']);
    vi.useRealTimers();
  });
});
