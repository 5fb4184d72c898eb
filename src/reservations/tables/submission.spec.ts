import { TestBed } from '@angular/core/testing';
import { provideStore } from '@ngrx/store';
import { provideTranslateService } from '@ngx-translate/core';
import { delay } from 'es-toolkit';
import { PaymentGatewaysService } from '../../checkout/payment/payment-gateways';
import { DataStorageService } from '../../core/data/data-storage';
import type { Customer } from '../../core/records/customer';
import type { ReservationRequest } from '../../core/records/reservation';
import { SetUser } from '../../core/store/auth';
import { reducers } from '../../core/store/root';
import { injectState } from '../../core/store/state';
import { CustomerLists } from '../../realtime/customer-lists';
import { answerDialogs } from '../../test-dialogs';
import { ReservationSubmission } from './submission';

const wanted = {
  table_id: 'window',
  availablePeriod: { start: 1000, end: 2000 },
  seats: 2,
  prepay_amount: 20,
} as ReservationRequest;
const own = { res_id: '1', table_id: 'window', date: 1000, numberofseats: 2, res_status: 'pendingPayment' };
const made = { success: true, reservation: own };
const taken = { success: false, comment_id: 'slot_taken' };
const lost = async () => Promise.reject(new Error('no connection'));
/** The phone sleeps before it notices that the connection has gone. */
const asleep = () => delay(3_600_000).then(lost);

describe('a reservation of a table', () => {
  beforeEach(() => vi.useFakeTimers());
  afterEach(() => vi.useRealTimers());

  it.each<[string, (() => Promise<object>)[], listed: object[], requests: number, answer: object | undefined]>([
    ['is sent again where nothing came of the first request', [lost, async () => made], [], 2, made],
    ['is not made twice', [lost, async () => made], [own], 1, made],
    ['is not sent again by a phone that has slept', [asleep, async () => made], [], 1, undefined],
    ['is found by a phone that has slept', [asleep, async () => made], [own], 1, made],
    ['is known though the table counts as taken by now', [async () => taken], [own], 1, made],
    ['is refused where somebody else has the table', [async () => taken], [{ ...own, table_id: 'bar' }], 1, taken],
  ])('%s', async (_, answers, reservations, requests, answer) => {
    const createReservation = vi.fn(() => answers.shift()!());
    TestBed.configureTestingModule({
      providers: [
        provideStore(reducers),
        provideTranslateService(),
        { provide: DataStorageService, useValue: { createReservation } },
        { provide: CustomerLists, useValue: { loadReservations: async () => ({ success: true, reservations }) } },
        { provide: PaymentGatewaysService, useValue: {} },
        answerDialogs().providers,
      ],
    });
    TestBed.runInInjectionContext(injectState).dispatch(new SetUser({ customer_id: 'anna' } as Customer));
    const end = TestBed.inject(ReservationSubmission).send(wanted);
    await vi.dynamicImportSettled();
    await vi.advanceTimersByTimeAsync(3_620_000);
    expect(await end).toEqual(answer);
    expect(createReservation).toHaveBeenCalledTimes(requests);
  });
});
