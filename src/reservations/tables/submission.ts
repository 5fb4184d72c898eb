import { Injectable, inject } from '@angular/core';
import { TranslateService } from '@ngx-translate/core';
import { delay } from 'es-toolkit';
import { PaymentGatewaysService } from '../../checkout/payment/payment-gateways';
import { sendingOrderPopup } from '../../checkout/popups';
import { DataStorageService, responseOrNull } from '../../core/data/data-storage';
import { LocalStorage } from '../../core/data/local-storage';
import type { ApiResponse } from '../../core/data/responses';
import { isTooLate } from '../../core/data/too-late';
import type { Reservation, ReservationRequest } from '../../core/records/reservation';
import { SetReservationStoreId } from '../../core/store/orders';
import { injectState } from '../../core/store/state';
import { timeZoneOf } from '../../core/time-zone';
import { dateDetails } from '../../ui/dates/dates';
import { injectDialogs } from '../../ui/dialogs';
import { storeName } from '../../ui/texts/store-name';
import { isCancelled } from '../is-cancelled';

type ReservationResponse = ApiResponse<{ reservation?: Reservation }>;

/** What the customer hears where the server gives no reason: why nothing was reserved, or that there was no answer. */
const defaultErrors = {
  free: ['errorMessages.general_error', 'errorMessages.problem_reaching_server'],
  prepaid: ['reservations.create-reservation-failed', 'errorMessages.sending-you-order-failed-please-try-again'],
};

/** It begins when they come, or when the table is free for them. One that is paid already came of another request. */
const matchesRequest =
  ({ store_id, table_id = 'no_table', date, availablePeriod, seats, prepay_amount }: ReservationRequest) =>
  (reservation: Reservation) =>
    reservation.store_id === store_id &&
    reservation.table_id === table_id &&
    Number(reservation.numberofseats) === seats &&
    [date, availablePeriod.start].some(time => Number(time) === Number(reservation.date)) &&
    (prepay_amount ? reservation.res_status === 'pendingPayment' : !isCancelled(reservation));

/** Brings reservations of tables to the server and their prepayments to the bank. */
@Injectable({ providedIn: 'root' })
export class ReservationSubmission {
  private readonly state = injectState();
  private readonly data = inject(DataStorageService);
  private readonly dialogs = injectDialogs();
  private readonly device = inject(LocalStorage);
  private readonly translateService = inject(TranslateService);
  private readonly gateways = inject(PaymentGatewaysService);

  /**
   * Answers with what the server said; with nothing when it said nothing. The customer knows of a failure. A
   * reservation that was tried before, and may have been made, is looked for first: tables can't be given back here.
   */
  async send(request: ReservationRequest): Promise<ReservationResponse | undefined> {
    const { customer_id } = this.state.user() ?? {};
    const reservation = { ...request, customer_id };
    const lastAttempt = this.device.read('tableUnderWay');
    void this.dialogs.open(sendingOrderPopup, { texts: 'popups.sending-reservation.' });
    // After an hour they have found out by themselves.
    const earlierResult =
      lastAttempt && Date.now() - lastAttempt.sent_at < 60 * 60_000
        ? await this.findReservation(lastAttempt)
        : undefined;
    // While the list can't be had, another table might be a second one.
    const response = earlierResult === null ? undefined : (earlierResult ?? (await this.sendWithRetry(reservation)));
    this.dialogs.close(sendingOrderPopup.id);
    // The customer has signed out meanwhile: there is nothing more to do.
    if (customer_id !== this.state.user()?.customer_id) return response;
    if (response?.success) this.device.remove('tableUnderWay');
    if (earlierResult && !matchesRequest(reservation)(earlierResult.reservation)) {
      if (await this.confirmAnother(earlierResult.reservation)) return this.send(request);
      // There they find it.
      this.state.dispatch(new SetReservationStoreId(earlierResult.reservation.store_id));
    }
    if (response?.success) return response;

    const [refusedText, noResponseText] = defaultErrors[request.prepay_amount ? 'prepaid' : 'free'];
    if (!response) void this.dialogs.alert(noResponseText, { header: 'errorMessages.alert' });
    else
      void this.dialogs.alert(
        response.comment_id || response.comments ? this.dialogs.errorText(response) : refusedText,
      );
    return response;
  }

  private confirmAnother({ date, store_id }: Reservation): Promise<boolean> {
    const store = this.state.now(({ stores }) => stores.stores?.find(store => store.store_id === store_id));
    const language = this.state.language();
    const storeText = storeName(store ?? {}, language);
    const dateText = dateDetails(date, language, timeZoneOf(store));
    const question = this.translateService.instant('reservations.another-table');
    return this.dialogs.confirm(`${storeText}: ${dateText}. ${question}`, {
      header: 'reservations.table-is-yours',
      no: 'no',
    });
  }

  /**
   * Two requests at most, and the very same: so the server can tell that it has the reservation already. Whatever it says,
   * the customer's list knows better.
   */
  private async sendWithRetry(reservation: ReservationRequest): Promise<ReservationResponse | undefined> {
    const startedAt = Date.now();
    this.device.write('tableUnderWay', { ...reservation, sent_at: startedAt });
    for (let attempt = 1; ; attempt++) {
      const response = await responseOrNull(this.data.createReservation({ reservation }));
      if (response === undefined || response?.success) return response;
      if (!response && attempt === 1) await delay(5000);
      if (this.state.user()?.customer_id !== reservation.customer_id) return undefined;
      const existing = await this.findReservation(reservation);
      if (existing || response || attempt === 2 || isTooLate(startedAt)) return existing ?? response ?? undefined;
    }
  }

  /** The table may be theirs though the answer was lost, or says that it is taken. Null while it can't be told. */
  private async findReservation(wanted: ReservationRequest) {
    const response = await responseOrNull(this.data.fetchReservations({ store_id: wanted.store_id ?? '' }));
    if (!response?.success) return null;
    const reservation = response.reservations.find(matchesRequest(wanted));
    return reservation && { success: true as const, reservation };
  }

  /** Prepayments go through one bank. */
  private gateway(store_id?: string) {
    const store = this.state.now(({ stores }) => stores.stores?.find(store => store.store_id === store_id));
    const config = store?.paymentGateways?.piraeus;
    return config?.active && store ? { ...config, id: 'piraeus' as const, store_id: store.store_id } : undefined;
  }

  /** Whether the store takes prepayments; if not, the customer knows. */
  takesPayment(store_id?: string): boolean {
    const isAvailable = !!this.gateway(store_id);
    if (!isAvailable) void this.dialogs.alert('reservations.no-online-payment');
    return isAvailable;
  }

  /** Unless it costs nothing. Whether it was paid comes over the channel. */
  async pay({ res_id, store_id, prepay_amount }: Reservation, again = false) {
    const [gateway, amount] = [this.gateway(store_id), Number(prepay_amount)];
    const order = { order_id: res_id, store_id };
    if (gateway && amount) await this.gateways.pay({ gateway, purpose: 'reservation', order, amount, again });
  }
}
