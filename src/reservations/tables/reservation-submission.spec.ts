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
import { ReservationSubmission } from './reservation-submission';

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

describe('sending a table reservation', () => {
  beforeEach(() => {
    vi.useFakeTimers();
  });

  it.each<[string, (() => Promise<object>)[], listed: object[], requests: number, expected: object | undefined]>([
    ['sends it again if it is missing', [loseConnection, async () => success], [], 2, success],
    ['does not send it again if it exists', [loseConnection, async () => success], [reservation], 1, success],
    [
      'also recognises it by the requested time',
      [loseConnection, async () => success],
      [laterReservation],
      1,
      { success: true, reservation: laterReservation },
    ],
    [
      'does not send it again after the phone has slept',
      [loseConnectionAfterSleep, async () => success],
      [],
      1,
      undefined,
    ],
    ['finds it after the phone has slept', [loseConnectionAfterSleep, async () => success], [reservation], 1, success],
    ['finds it although the server says that the table is taken', [async () => tableTaken], [reservation], 1, success],
    [
      'reports the refusal if somebody else has the table',
      [async () => tableTaken],
      [{ ...reservation, table_id: 'bar' }],
      1,
      tableTaken,
    ],
  ])(
    'after a failed request, looks for the reservation in the customer’s list: %s',
    async (_, responses, reservations, requests, expected) => {
      const { createReservation, submission } = setUp(responses, async () => ({ success: true, reservations }));
      const response = submission.send(request);
      await vi.dynamicImportSettled();
      await vi.advanceTimersByTimeAsync(3_620_000);
      expect(await response).toEqual(expected);
      expect(createReservation).toHaveBeenCalledTimes(requests);
    },
  );

  const fetchExisting = async () => ({ success: true, reservations: [reservation] });
  const barReserved = { success: true, reservation: { ...reservation, table_id: 'bar' } };
  it.each<
    [string, fetchLater: () => Promise<object>, popupResult: object, requests: number, expected: object | undefined]
  >([
    ['the earlier reservation exists and the customer wants no other', fetchExisting, {}, 2, success],
    [
      'the earlier reservation exists and the customer wants another',
      fetchExisting,
      { role: 'confirm' },
      3,
      barReserved,
    ],
    ['the earlier reservation still can’t be checked', loseConnection, {}, 2, undefined],
    ['the earlier reservation does not exist', async () => ({ success: true, reservations: [] }), {}, 3, barReserved],
  ])(
    'if a request got no response, checks whether it succeeded before sending another: %s',
    async (_, fetchLater, popupResult, ...outcome) => {
      const [requests, expected] = outcome;
      let fetchReservations = loseConnection;
      const { createReservation, submission } = setUp(
        [loseConnection, loseConnection, async () => barReserved],
        () => fetchReservations(),
        popupResult,
      );
      void submission.send(request);
      await vi.dynamicImportSettled();
      await vi.advanceTimersByTimeAsync(20_000);
      fetchReservations = fetchLater as typeof loseConnection;
      const result = submission.send({ ...request, table_id: 'bar' });
      await vi.advanceTimersByTimeAsync(20_000);
      expect(await result).toEqual(expected);
      expect(createReservation).toHaveBeenCalledTimes(requests);
    },
  );

  it('distinguishes reservations for the same time at two restaurants', async () => {
    const withoutTable = { ...request, table_id: undefined };
    const successElsewhere = {
      success: true,
      reservation: { ...reservation, store_id: 'cellar', table_id: 'no_table' },
    };
    const reservations = [{ ...reservation, table_id: 'no_table' }];
    let fetchReservations = loseConnection;
    const { createReservation, submission } = setUp(
      [loseConnection, loseConnection, async () => successElsewhere],
      () => fetchReservations(),
      { role: 'confirm' },
    );
    void submission.send(withoutTable);
    await vi.dynamicImportSettled();
    await vi.advanceTimersByTimeAsync(20_000);
    fetchReservations = (async () => ({ success: true, reservations })) as typeof loseConnection;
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
