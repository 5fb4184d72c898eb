import { Injectable, inject } from '@angular/core';
import { TranslateService } from '@ngx-translate/core';
import { delay } from 'es-toolkit';
import { PaymentGatewaysService } from '../../checkout/payment/payment-gateways';
import { sendingOrderPopup } from '../../checkout/popups';
import { DataStorageService, responseOrNull } from '../../core/data/data-storage';
import { LocalStorage } from '../../core/data/local-storage';
import type { ApiResponse } from '../../core/data/responses';
import { isTooLate } from '../../core/data/too-late';
import { priceValue } from '../../core/euro';
import type { Reservation, ReservationRequest } from '../../core/records/reservation';
import { SetReservationStoreId } from '../../core/store/orders';
import { injectState } from '../../core/store/state';
import { timeZoneOf } from '../../core/time-zone';
import { formatDateTime } from '../../ui/dates/dates';
import { injectDialogs } from '../../ui/dialogs';
import { storeName } from '../../ui/texts/store-name';
import { isCancelled } from '../is-cancelled';

type ReservationResponse = ApiResponse<{ reservation?: Reservation }>;

/** Messages if the server gives no reason. The first is for a refusal, the second for a missing response. */
const defaultErrors = {
  free: ['errorMessages.general_error', 'errorMessages.problem_reaching_server'],
  prepaid: ['reservations.create-reservation-failed', 'errorMessages.sending-you-order-failed-please-try-again'],
};

/**
 * Returns a function that checks whether a reservation is the result of the request.
 *
 * The date of the reservation can be the requested time or the start of `availablePeriod`. A new reservation that needs
 * a prepayment isn't paid yet, so a paid reservation comes from another request.
 */
const matchesRequest =
  ({ store_id, table_id = 'no_table', date, availablePeriod, seats, prepay_amount }: ReservationRequest) =>
  (reservation: Reservation) =>
    reservation.store_id === store_id &&
    reservation.table_id === table_id &&
    Number(reservation.numberofseats) === seats &&
    [date, availablePeriod.start].some(time => Number(time) === Number(reservation.date)) &&
    (prepay_amount ? reservation.res_status === 'pendingPayment' : !isCancelled(reservation));

/** Sends table reservations to the server, and opens the bank's page for prepayments. */
@Injectable({ providedIn: 'root' })
export class ReservationSubmission {
  private readonly state = injectState();
  private readonly data = inject(DataStorageService);
  private readonly dialogs = injectDialogs();
  private readonly localStorage = inject(LocalStorage);
  private readonly translateService = inject(TranslateService);
  private readonly gateways = inject(PaymentGatewaysService);

  /**
   * Sends a reservation. First checks whether an earlier attempt succeeded, because customers couldn't cancel a second
   * reservation in the app.
   *
   * Resolves with the server's response, or with `undefined` if there is none. The customer has then seen a message.
   */
  async send(request: ReservationRequest): Promise<ReservationResponse | undefined> {
    const { customer_id } = this.state.user() ?? {};
    const reservation = { ...request, customer_id };
    const lastAttempt = this.localStorage.read('tableUnderWay');
    void this.dialogs.open(sendingOrderPopup, { keyPrefix: 'popups.sending-reservation.' });
    // Ignores an attempt older than an hour: by then, the customer knows whether it succeeded.
    const earlierResult =
      lastAttempt && Date.now() - lastAttempt.sent_at < 60 * 60_000
        ? await this.findReservation(lastAttempt)
        : undefined;
    // `null` means that the earlier attempt can't be checked. Sends nothing then, to avoid reserving a second table.
    const response = earlierResult === null ? undefined : (earlierResult ?? (await this.sendWithRetry(reservation)));
    this.dialogs.close(sendingOrderPopup.id);
    // Shows no messages if the customer has signed out in the meantime.
    if (customer_id !== this.state.user()?.customer_id) return response;
    if (response?.success) this.localStorage.remove('tableUnderWay');
    if (earlierResult && !matchesRequest(reservation)(earlierResult.reservation)) {
      if (await this.confirmAnother(earlierResult.reservation)) return this.send(request);
      // Switches to the store of the earlier reservation, so that the customer finds it in the list.
      this.state.dispatch(new SetReservationStoreId(earlierResult.reservation.store_id));
    }
    if (response?.success) return response;

    const [refusedText, noResponseText] = defaultErrors[request.prepay_amount ? 'prepaid' : 'free'];
    if (!response) void this.dialogs.alert(noResponseText, { header: 'errorMessages.alert' });
    else
      void this.dialogs.alert(
        response.comment_id || response.comments ? this.dialogs.serverMessage(response) : refusedText,
      );
    return response;
  }

  private confirmAnother({ date, store_id }: Reservation): Promise<boolean> {
    const store = this.state.now(({ stores }) => stores.stores?.find(store => store.store_id === store_id));
    const language = this.state.language();
    const storeText = storeName(store ?? {}, language);
    const dateText = formatDateTime(date, language, timeZoneOf(store));
    const question = this.translateService.instant('reservations.another-table');
    return this.dialogs.confirm(`${storeText}: ${dateText}. ${question}`, {
      header: 'reservations.table-is-yours',
      no: 'no',
    });
  }

  /**
   * Sends the request, and once more after a failure. The repetition is identical, so that the server can recognise it.
   *
   * After each failure, first looks for the reservation in the customer's list, which is more reliable than the
   * response.
   */
  private async sendWithRetry(reservation: ReservationRequest): Promise<ReservationResponse | undefined> {
    const startedAt = Date.now();
    this.localStorage.write('tableUnderWay', { ...reservation, sent_at: startedAt });
    for (let attempt = 1; ; attempt++) {
      const response = await responseOrNull(this.data.createReservation({ reservation }));
      if (response === undefined || response?.success) return response;
      if (!response && attempt === 1) await delay(5000);
      if (this.state.user()?.customer_id !== reservation.customer_id) return undefined;
      const foundResult = await this.findReservation(reservation);
      if (foundResult || response || attempt === 2 || isTooLate(startedAt)) return foundResult ?? response ?? undefined;
    }
  }

  /**
   * Looks for the result of a request in the customer's list, because the response may be lost or wrongly say that the
   * table is taken.
   *
   * Resolves with `undefined` if the list doesn't contain the reservation, and with `null` if the list can't be loaded.
   */
  private async findReservation(request: ReservationRequest) {
    const response = await responseOrNull(this.data.fetchReservations({ store_id: request.store_id ?? '' }));
    if (!response?.success) return null;
    const reservation = response.reservations.find(matchesRequest(request));
    return reservation && { success: true as const, reservation };
  }

  /**
   * Returns the store's settings for the bank that handles prepayments; undefined if the store has no account there. The
   * bank can be inactive, because `active` only says whether customers can pay for orders with it.
   */
  private gateway(store_id?: string) {
    const store = this.state.now(({ stores }) => stores.stores?.find(store => store.store_id === store_id));
    const config = store?.paymentGateways?.piraeus;
    if (!store || !(config?.PosId || config?.active)) return undefined;
    return { ...config, id: 'piraeus' as const, store_id: store.store_id };
  }

  /** Returns whether the store accepts prepayments; if not, shows a message. */
  takesPayment(store_id?: string): boolean {
    const isAvailable = !!this.gateway(store_id);
    if (!isAvailable) void this.dialogs.alert('reservations.no-online-payment');
    return isAvailable;
  }

  /**
   * Opens the bank's page, unless the amount is 0. The server reports through the WebSocket whether the payment
   * succeeded.
   */
  async pay({ res_id, store_id, prepay_amount }: Reservation, isRetry = false) {
    const [gateway, amount] = [this.gateway(store_id), priceValue(prepay_amount)];
    const order = { order_id: res_id, store_id };
    if (gateway && amount) await this.gateways.pay({ gateway, purpose: 'reservation', order, amount, isRetry });
  }
}
