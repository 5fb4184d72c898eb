import { TestBed } from '@angular/core/testing';
import { provideStore } from '@ngrx/store';
import { provideTranslateService } from '@ngx-translate/core';
import { DataStorageService } from '../../core/data/data-storage';
import { SetCurrentPendingPaymentPiraeusOrder } from '../../core/store/orders';
import { reducers } from '../../core/store/root';
import { injectState } from '../../core/store/state';
import { leaveOpen, answerDialogs } from '../../test-dialogs';
import { CardConfirmation } from './card-confirmation';

const order = { order_id: '1', store_id: 'harbour', last_payment_timestamp: 5 };
const urlNotFound = { success: true, comment_id: 'piraeus_3ds_url_not_found_yet' };
const urlFound = { success: true, piraeus_3ds_url: 'https://bank.example/3ds' };

/** Returns a response that takes 2.5 seconds. */
const delayed = (response: object) => new Promise(done => setTimeout(() => done(response), 2500));

describe('CardConfirmation', () => {
  beforeEach(() => vi.useFakeTimers());

  it.each([
    ['stops after four requests', [urlNotFound, urlNotFound, urlNotFound, urlNotFound, urlFound], 4, 0],
    [
      'accepts a late response to the last request',
      [urlNotFound, urlNotFound, urlNotFound, () => delayed(urlFound)],
      4,
      1,
    ],
    ['opens the page once', [urlNotFound, urlFound, urlFound], 2, 1],
    ['continues after a failed request', [null, urlFound], 2, 1],
    ['stops if the order no longer exists', [{ success: false, comment_id: 'order_not_found' }, urlFound], 1, 0],
    ['ignores a URL that is no web page', [{ success: true, piraeus_3ds_url: 'javascript:alert(1)' }, urlFound], 2, 1],
  ])(
    'requests the URL of the bank’s page until it arrives, at most four times: %s',
    async (_, responses, requestCount, pageCount) => {
      const getPiraeusHtml3ds = vi.fn(async () => {
        const response = responses[getPiraeusHtml3ds.mock.calls.length - 1] ?? Promise.reject(new Error('down'));
        return typeof response === 'function' ? response() : response;
      });
      const dialogs = answerDialogs(leaveOpen);
      TestBed.configureTestingModule({
        providers: [
          provideStore(reducers),
          provideTranslateService(),
          { provide: DataStorageService, useValue: { getPiraeusHtml3ds } },
          dialogs.providers,
        ],
      });
      const state = TestBed.runInInjectionContext(injectState);
      TestBed.inject(CardConfirmation).startListening();
      state.dispatch(new SetCurrentPendingPaymentPiraeusOrder(order));
      await vi.advanceTimersByTimeAsync(30_000);
      await vi.dynamicImportSettled();
      expect([getPiraeusHtml3ds.mock.calls.length, dialogs.shown.length]).toEqual([requestCount, pageCount]);
      expect(state.now(({ orders }) => orders.piraeusPendingPaymentOrder)).toBeNull();
    },
  );
});
