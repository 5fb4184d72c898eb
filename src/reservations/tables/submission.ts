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

type Made = ApiResponse<{ reservation?: Reservation }>;

/** What the customer hears where the server gives no reason: why nothing was reserved, or that there was no answer. */
const reasons = {
  free: ['errorMessages.general_error', 'errorMessages.problem_reaching_server'],
  prepaid: ['reservations.create-reservation-failed', 'errorMessages.sending-you-order-failed-please-try-again'],
};

/** It begins when they come, or when the table is free for them. One that is paid already came of another request. */
const isMadeFor =
  ({ store_id, table_id = 'no_table', date, availablePeriod, seats, prepay_amount }: ReservationRequest) =>
  (one: Reservation) =>
    one.store_id === store_id &&
    one.table_id === table_id &&
    Number(one.numberofseats) === seats &&
    [date, availablePeriod.start].some(time => Number(time) === Number(one.date)) &&
    (prepay_amount ? one.res_status === 'pendingPayment' : !isCancelled(one));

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
  async send(request: ReservationRequest): Promise<Made | undefined> {
    const { customer_id } = this.state.user() ?? {};
    const reservation = { ...request, customer_id };
    const last = this.device.read('tableUnderWay');
    void this.dialogs.open(sendingOrderPopup, { texts: 'popups.sending-reservation.' });
    // After an hour they have found out by themselves.
    const earlier = last && Date.now() - last.sent_at < 60 * 60_000 ? await this.findMade(last) : undefined;
    // While the list can't be had, another table might be a second one.
    const answer = earlier === null ? undefined : (earlier ?? (await this.post(reservation)));
    this.dialogs.close(sendingOrderPopup.id);
    // The customer has signed out meanwhile: there is nothing more to do.
    if (customer_id !== this.state.user()?.customer_id) return answer;
    if (answer?.success) this.device.remove('tableUnderWay');
    if (earlier && !isMadeFor(reservation)(earlier.reservation)) {
      if (await this.wantsAnother(earlier.reservation)) return this.send(request);
      // There they find it.
      this.state.dispatch(new SetReservationStoreId(earlier.reservation.store_id));
    }
    if (answer?.success) return answer;

    const [refused, lost] = reasons[request.prepay_amount ? 'prepaid' : 'free'];
    if (!answer) void this.dialogs.alert(lost, { header: 'errorMessages.alert' });
    else void this.dialogs.alert(answer.comment_id || answer.comments ? this.dialogs.errorText(answer) : refused);
    return answer;
  }

  private wantsAnother({ date, store_id }: Reservation): Promise<boolean> {
    const store = this.state.now(({ stores }) => stores.stores?.find(one => one.store_id === store_id));
    const language = this.state.language();
    const where = storeName(store ?? {}, language);
    const when = dateDetails(date, language, timeZoneOf(store));
    const question = this.translateService.instant('reservations.another-table');
    return this.dialogs.confirm(`${where}: ${when}. ${question}`, { header: 'reservations.table-is-yours', no: 'no' });
  }

  /**
   * Two requests at most, and the very same: so the server can tell that it has the reservation already. Whatever it says,
   * the customer's list knows better.
   */
  private async post(reservation: ReservationRequest): Promise<Made | undefined> {
    const begun = Date.now();
    this.device.write('tableUnderWay', { ...reservation, sent_at: begun });
    for (let posts = 1; ; posts++) {
      const answer = await responseOrNull(this.data.createReservation({ reservation }));
      if (answer === undefined || answer?.success) return answer;
      if (!answer && posts === 1) await delay(5000);
      if (this.state.user()?.customer_id !== reservation.customer_id) return undefined;
      const made = await this.findMade(reservation);
      if (made || answer || posts === 2 || isTooLate(begun)) return made ?? answer ?? undefined;
    }
  }

  /** The table may be theirs though the answer was lost, or says that it is taken. Null while it can't be told. */
  private async findMade(wanted: ReservationRequest) {
    const answer = await responseOrNull(this.data.fetchReservations({ store_id: wanted.store_id ?? '' }));
    if (!answer?.success) return null;
    const reservation = answer.reservations.find(isMadeFor(wanted));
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
    const able = !!this.gateway(store_id);
    if (!able) void this.dialogs.alert('reservations.no-online-payment');
    return able;
  }

  /** Unless it costs nothing. Whether it was paid comes over the channel. */
  async pay({ res_id, store_id, prepay_amount }: Reservation, again = false) {
    const [gateway, amount] = [this.gateway(store_id), Number(prepay_amount)];
    const order = { order_id: res_id, store_id };
    if (gateway && amount) await this.gateways.pay({ gateway, purpose: 'reservation', order, amount, again });
  }
}
