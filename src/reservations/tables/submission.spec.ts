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

const request = {
  store_id: 'grill',
  table_id: 'window',
  date: '1500',
  availablePeriod: { start: 1000, end: 2000 },
  seats: 2,
  prepay_amount: 20,
} as ReservationRequest;
const reservation = {
  res_id: '1',
  store_id: 'grill',
  table_id: 'window',
  date: 1000,
  numberofseats: 2,
  res_status: 'pendingPayment',
};
const laterReservation = { ...reservation, date: 1500 };
const success = { success: true, reservation };
const tableTaken = { success: false, comment_id: 'slot_taken' };
const loseConnection = async () => Promise.reject(new Error('no connection'));
/** Rejects after an hour: a sleeping phone notices late that the connection is lost. */
const loseConnectionAfterSleep = () => delay(3_600_000).then(loseConnection);

describe('a reservation of a table', () => {
  beforeEach(() => {
    vi.useFakeTimers();
    localStorage.clear();
  });
  afterEach(() => vi.useRealTimers());

  it.each<[string, (() => Promise<object>)[], listed: object[], requests: number, answer: object | undefined]>([
    ['is sent again where nothing came of the first request', [loseConnection, async () => success], [], 2, success],
    ['is not made twice', [loseConnection, async () => success], [reservation], 1, success],
    [
      'is known by when they come, too',
      [loseConnection, async () => success],
      [laterReservation],
      1,
      { success: true, reservation: laterReservation },
    ],
    ['is not sent again by a phone that has slept', [loseConnectionAfterSleep, async () => success], [], 1, undefined],
    ['is found by a phone that has slept', [loseConnectionAfterSleep, async () => success], [reservation], 1, success],
    ['is known though the table counts as taken by now', [async () => tableTaken], [reservation], 1, success],
    [
      'is refused where somebody else has the table',
      [async () => tableTaken],
      [{ ...reservation, table_id: 'bar' }],
      1,
      tableTaken,
    ],
  ])('%s', async (_, responses, reservations, requests, expected) => {
    const { createReservation, submission } = setUp(responses, async () => ({ success: true, reservations }));
    const end = submission.send(request);
    await vi.dynamicImportSettled();
    await vi.advanceTimersByTimeAsync(3_620_000);
    expect(await end).toEqual(expected);
    expect(createReservation).toHaveBeenCalledTimes(requests);
  });

  const listed = async () => ({ success: true, reservations: [reservation] });
  const barReserved = { success: true, reservation: { ...reservation, table_id: 'bar' } };
  it.each<[string, then: () => Promise<object>, reply: object, requests: number, answer: object | undefined]>([
    ['is theirs, and they want no other', listed, {}, 2, success],
    ['is theirs, and they want another', listed, { role: 'confirm' }, 3, barReserved],
    ['may be theirs, which nobody can tell yet', loseConnection, {}, 2, undefined],
    ['is not theirs', async () => ({ success: true, reservations: [] }), {}, 3, barReserved],
  ])(
    'whose answers got lost %s: this the customer hears before they get the next',
    async (_, fetchLater, popupResult, ...end) => {
      const [requests, expected] = end;
      let list = loseConnection;
      const { createReservation, submission } = setUp(
        [loseConnection, loseConnection, async () => barReserved],
        () => list(),
        popupResult,
      );
      void submission.send(request);
      await vi.dynamicImportSettled();
      await vi.advanceTimersByTimeAsync(20_000);
      list = fetchLater as typeof loseConnection;
      const result = submission.send({ ...request, table_id: 'bar' });
      await vi.advanceTimersByTimeAsync(20_000);
      expect(await result).toEqual(expected);
      expect(createReservation).toHaveBeenCalledTimes(requests);
    },
  );

  it('is none at another restaurant, though both are without a table and at the same time', async () => {
    const withoutTable = { ...request, table_id: undefined };
    const successElsewhere = {
      success: true,
      reservation: { ...reservation, store_id: 'cellar', table_id: 'no_table' },
    };
    const reservations = [{ ...reservation, table_id: 'no_table' }];
    let list = loseConnection;
    const { createReservation, submission } = setUp(
      [loseConnection, loseConnection, async () => successElsewhere],
      () => list(),
      { role: 'confirm' },
    );
    void submission.send(withoutTable);
    await vi.dynamicImportSettled();
    await vi.advanceTimersByTimeAsync(20_000);
    list = (async () => ({ success: true, reservations })) as typeof loseConnection;
    const result = submission.send({ ...withoutTable, store_id: 'cellar' });
    await vi.advanceTimersByTimeAsync(20_000);
    expect(await result).toEqual(successElsewhere);
    expect(createReservation).toHaveBeenCalledTimes(3);
  });
});

/** Creates the service; every dialog resolves with `popupResult`. */
function setUp(responses: (() => Promise<object>)[], fetchReservations: () => Promise<object>, popupResult = {}) {
  const createReservation = vi.fn(() => responses.shift()!());
  TestBed.configureTestingModule({
    providers: [
      provideStore(reducers),
      provideTranslateService(),
      { provide: DataStorageService, useValue: { createReservation, fetchReservations } },
      { provide: PaymentGatewaysService, useValue: {} },
      answerDialogs(...Array<object>(9).fill(popupResult)).providers,
    ],
  });
  TestBed.runInInjectionContext(injectState).dispatch(new SetUser({ customer_id: 'anna' } as Customer));
  return { createReservation, submission: TestBed.inject(ReservationSubmission) };
}
