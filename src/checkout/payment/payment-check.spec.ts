import { TestBed } from '@angular/core/testing';
import { provideStore } from '@ngrx/store';
import { ClearUser, SetUser } from '../../core/store/auth';
import { reducers } from '../../core/store/root';
import { injectState } from '../../core/store/state';
import { CustomerLists } from '../../customer/lists/customer-lists';
import { PaymentNews } from './payment-check';
import { RecentCharges } from './recent-charges';

describe('after a bank’s page, the server', () => {
  beforeEach(() => {
    localStorage.clear();
    vi.useFakeTimers();
  });
  afterEach(() => vi.useRealTimers());

  /** In seconds from the return: when it can answer, when something ends the questions, when it is asked, and the news. */
  it.each<
    [
      string,
      { works?: number; closed?: number; signedOut?: number; charged?: boolean },
      questions: number[],
      news?: number,
    ]
  >([
    ['is asked again 4 s after the return, however slow its answers are', {}, [0, 4], 5],
    ['is asked until it answers', { works: 7 }, [0, 4, 9], 10],
    ['is asked no more once nobody listens', { works: Infinity, closed: 6 }, [0, 4]],
    ['is asked no more once the customer has signed out', { works: Infinity, signedOut: 6 }, [0, 4], 9],
    [
      'is asked for a minute after a saved card was charged',
      { charged: true },
      [0, 4, 9, 14, 19, 24, 29, 34, 39, 44, 49, 54, 59, 64],
      65,
    ],
  ])('%s', async (_, { works = 0, closed = 90, signedOut = 90, charged }, questions, news) => {
    const start = Date.now();
    const second = () => Math.round((Date.now() - start) / 1000);
    const asked: number[] = [];
    const loadOrders = async () => {
      asked.push(second());
      const answer = second() >= works ? { success: true } : null;
      await new Promise(done => setTimeout(done, 1000));
      return answer;
    };
    TestBed.configureTestingModule({
      providers: [provideStore(reducers), { provide: CustomerLists, useValue: { loadOrders } }],
    });
    const state = TestBed.runInInjectionContext(injectState);
    state.dispatch(new SetUser({ customer_id: 'anna', mobile: '' }));
    let told: number | undefined;
    const payments = TestBed.inject(PaymentNews);
    payments.leave();
    const order = { order_id: '1', store_id: 'harbour' };
    if (charged) TestBed.inject(RecentCharges).add(order);
    const listening = payments.ask({ type: 'order', ...order }).subscribe(() => (told = second()));
    setTimeout(() => listening.unsubscribe(), closed * 1000);
    setTimeout(() => state.dispatch(new ClearUser()), signedOut * 1000);
    await vi.advanceTimersByTimeAsync(80_000);
    expect([asked, told]).toEqual([questions, news]);
  });
});
