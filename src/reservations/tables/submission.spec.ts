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
import { answerDialogs } from '../../test-dialogs';
import { ReservationSubmission } from './submission';

const wanted = {
  store_id: 'grill',
  table_id: 'window',
  date: '1500',
  availablePeriod: { start: 1000, end: 2000 },
  seats: 2,
  prepay_amount: 20,
} as ReservationRequest;
const own = {
  res_id: '1',
  store_id: 'grill',
  table_id: 'window',
  date: 1000,
  numberofseats: 2,
  res_status: 'pendingPayment',
};
const later = { ...own, date: 1500 };
const made = { success: true, reservation: own };
const taken = { success: false, comment_id: 'slot_taken' };
const lost = async () => Promise.reject(new Error('no connection'));
/** The phone sleeps before it notices that the connection has gone. */
const asleep = () => delay(3_600_000).then(lost);

describe('a reservation of a table', () => {
  beforeEach(() => {
    vi.useFakeTimers();
    localStorage.clear();
  });
  afterEach(() => vi.useRealTimers());

  it.each<[string, (() => Promise<object>)[], listed: object[], requests: number, answer: object | undefined]>([
    ['is sent again where nothing came of the first request', [lost, async () => made], [], 2, made],
    ['is not made twice', [lost, async () => made], [own], 1, made],
    ['is known by when they come, too', [lost, async () => made], [later], 1, { success: true, reservation: later }],
    ['is not sent again by a phone that has slept', [asleep, async () => made], [], 1, undefined],
    ['is found by a phone that has slept', [asleep, async () => made], [own], 1, made],
    ['is known though the table counts as taken by now', [async () => taken], [own], 1, made],
    ['is refused where somebody else has the table', [async () => taken], [{ ...own, table_id: 'bar' }], 1, taken],
  ])('%s', async (_, answers, reservations, requests, answer) => {
    const { createReservation, submission } = start(answers, async () => ({ success: true, reservations }));
    const end = submission.send(wanted);
    await vi.dynamicImportSettled();
    await vi.advanceTimersByTimeAsync(3_620_000);
    expect(await end).toEqual(answer);
    expect(createReservation).toHaveBeenCalledTimes(requests);
  });

  const listed = async () => ({ success: true, reservations: [own] });
  const bar = { success: true, reservation: { ...own, table_id: 'bar' } };
  it.each<[string, then: () => Promise<object>, reply: object, requests: number, answer: object | undefined]>([
    ['is theirs, and they want no other', listed, {}, 2, made],
    ['is theirs, and they want another', listed, { role: 'confirm' }, 3, bar],
    ['may be theirs, which nobody can tell yet', lost, {}, 2, undefined],
    ['is not theirs', async () => ({ success: true, reservations: [] }), {}, 3, bar],
  ])('whose answers got lost %s: this the customer hears before they get the next', async (_, then, reply, ...end) => {
    const [requests, answer] = end;
    let list = lost;
    const { createReservation, submission } = start([lost, lost, async () => bar], () => list(), reply);
    void submission.send(wanted);
    await vi.dynamicImportSettled();
    await vi.advanceTimersByTimeAsync(20_000);
    list = then as typeof lost;
    const next = submission.send({ ...wanted, table_id: 'bar' });
    await vi.advanceTimersByTimeAsync(20_000);
    expect(await next).toEqual(answer);
    expect(createReservation).toHaveBeenCalledTimes(requests);
  });

  it('is none at another restaurant, though both are without a table and at the same time', async () => {
    const anywhere = { ...wanted, table_id: undefined };
    const there = { success: true, reservation: { ...own, store_id: 'cellar', table_id: 'no_table' } };
    const reservations = [{ ...own, table_id: 'no_table' }];
    let list = lost;
    const { createReservation, submission } = start([lost, lost, async () => there], () => list(), { role: 'confirm' });
    void submission.send(anywhere);
    await vi.dynamicImportSettled();
    await vi.advanceTimersByTimeAsync(20_000);
    list = (async () => ({ success: true, reservations })) as typeof lost;
    const next = submission.send({ ...anywhere, store_id: 'cellar' });
    await vi.advanceTimersByTimeAsync(20_000);
    expect(await next).toEqual(there);
    expect(createReservation).toHaveBeenCalledTimes(3);
  });
});

/** The app, and a customer who replies so to whatever shows. */
function start(answers: (() => Promise<object>)[], fetchReservations: () => Promise<object>, reply = {}) {
  const createReservation = vi.fn(() => answers.shift()!());
  TestBed.configureTestingModule({
    providers: [
      provideStore(reducers),
      provideTranslateService(),
      { provide: DataStorageService, useValue: { createReservation, fetchReservations } },
      { provide: PaymentGatewaysService, useValue: {} },
      answerDialogs(...Array<object>(9).fill(reply)).providers,
    ],
  });
  TestBed.runInInjectionContext(injectState).dispatch(new SetUser({ customer_id: 'anna' } as Customer));
  return { createReservation, submission: TestBed.inject(ReservationSubmission) };
}
