import { TestBed } from '@angular/core/testing';
import { provideStore } from '@ngrx/store';
import { ClearUser, SetUser } from '../../core/store/auth';
import { reducers } from '../../core/store/root';
import { injectState } from '../../core/store/state';
import { CustomerLists } from '../../customer/lists/customer-lists';
import { PaymentNews } from './payment-check';

describe('after a bank’s page, the server', () => {
  beforeEach(() => vi.useFakeTimers());
  afterEach(() => vi.useRealTimers());

  /** In seconds from the return: when it can answer, when something ends the questions, when it is asked, and the news. */
  it.each<[string, { works?: number; closed?: number; signedOut?: number }, questions: number[], news?: number]>([
    ['is asked again 4 s after the return, however slow its answers are', {}, [0, 4], 5],
    ['is asked until it answers', { works: 7 }, [0, 4, 9], 10],
    ['is asked no more once nobody listens', { works: Infinity, closed: 6 }, [0, 4]],
    ['is asked no more once the customer has signed out', { works: Infinity, signedOut: 6 }, [0, 4], 9],
  ])('%s', async (_, { works = 0, closed = 60, signedOut = 60 }, questions, news) => {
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
    const listening = payments
      .ask({ type: 'order', order_id: '1', store_id: 'harbour' })
      .subscribe(() => (told = second()));
    setTimeout(() => listening.unsubscribe(), closed * 1000);
    setTimeout(() => state.dispatch(new ClearUser()), signedOut * 1000);
    await vi.advanceTimersByTimeAsync(50_000);
    expect([asked, told]).toEqual([questions, news]);
  });
});
