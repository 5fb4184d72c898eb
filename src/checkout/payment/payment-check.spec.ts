import { TestBed } from '@angular/core/testing';
import { provideStore } from '@ngrx/store';
import { provideTranslateService } from '@ngx-translate/core';
import { ClearUser, SetUser } from '../../core/store/auth';
import { reducers } from '../../core/store/root';
import { injectState } from '../../core/store/state';
import { CustomerLists } from '../../customer/lists/customer-lists';
import { answerDialogs } from '../../test-dialogs';
import { PaymentStatus, injectPaymentCheck } from './payment-check';
import { RecentCharges } from './recent-charges';

describe('PaymentStatus', () => {
  beforeEach(() => {
    vi.useFakeTimers();
  });

  /**
   * All times are in seconds after the customer has come back. Requests succeed from `respondsAt` on. The orders should
   * be loaded at `expectedRequests`, and the result emitted at `expectedEnd`.
   */
  it.each<
    [
      string,
      { respondsAt?: number; closedAt?: number; signedOutAt?: number; charged?: boolean },
      expectedRequests: number[],
      expectedEnd?: number,
    ]
  >([
    ['once after 4 s, even if responses are slow', {}, [0, 4], 5],
    ['until a request succeeds', { respondsAt: 7 }, [0, 4, 9], 10],
    ['until nobody is subscribed any more', { respondsAt: Infinity, closedAt: 6 }, [0, 4]],
    ['until the customer signs out', { respondsAt: Infinity, signedOutAt: 6 }, [0, 4], 9],
    [
      'for a minute if a saved card was charged',
      { charged: true },
      [0, 4, 9, 14, 19, 24, 29, 34, 39, 44, 49, 54, 59, 64],
      65,
    ],
  ])(
    'loads the orders again after the customer has come back from the bank: %s',
    async (_, { respondsAt = 0, closedAt = 90, signedOutAt = 90, charged }, expectedRequests, expectedEnd) => {
      const start = Date.now();
      const second = () => Math.round((Date.now() - start) / 1000);
      const requestTimes: number[] = [];
      const loadOrders = async () => {
        requestTimes.push(second());
        const response = second() >= respondsAt ? { success: true } : null;
        await new Promise(done => setTimeout(done, 1000));
        return response;
      };
      TestBed.configureTestingModule({
        providers: [provideStore(reducers), { provide: CustomerLists, useValue: { loadOrders } }],
      });
      const state = TestBed.runInInjectionContext(injectState);
      state.dispatch(new SetUser({ customer_id: 'anna', mobile: '' }));
      let resolvedAt: number | undefined;
      const paymentStatus = TestBed.inject(PaymentStatus);
      paymentStatus.markLeftForBank();
      const order = { type: 'order', order_id: '1', store_id: 'harbour' } as const;
      if (charged) TestBed.inject(RecentCharges).add(order);
      const listening = paymentStatus.poll(order).subscribe(() => (resolvedAt = second()));
      setTimeout(() => listening.unsubscribe(), closedAt * 1000);
      setTimeout(() => state.dispatch(new ClearUser()), signedOutAt * 1000);
      await vi.advanceTimersByTimeAsync(80_000);
      expect([requestTimes, resolvedAt]).toEqual([expectedRequests, expectedEnd]);
    },
  );
});

it('refuses another payment for an order whose saved card was just charged', async () => {
  const loadOrders = async () => ({ success: true });
  TestBed.configureTestingModule({
    providers: [
      provideStore(reducers),
      provideTranslateService(),
      { provide: CustomerLists, useValue: { loadOrders } },
      answerDialogs().providers,
    ],
  });
  const canPay = TestBed.runInInjectionContext(injectPaymentCheck);
  const order = { type: 'order', order_id: '1', store_id: 'harbour' } as const;
  TestBed.inject(RecentCharges).add(order);
  expect(await canPay(order)).toBe(false);
  expect(await canPay({ ...order, store_id: 'café' })).toBe(true);
});
