import { Injectable, inject } from '@angular/core';
import { delay } from 'es-toolkit';
import { PaymentGatewaysService } from '../../checkout/payment/payment-gateways';
import { sendingOrder } from '../../checkout/popups';
import { DataStorageService, answerOf } from '../../core/data/data-storage';
import type { Reply } from '../../core/data/responses';
import { isTooLate } from '../../core/data/too-late';
import type { Reservation, ReservationRequest } from '../../core/records/reservation';
import { injectState } from '../../core/store/state';
import { CustomerLists } from '../../realtime/customer-lists';
import { injectDialogs } from '../../ui/dialogs';
import { isOff } from '../is-off';

type Made = Reply<{ reservation: Reservation }>;

/** What the customer hears where the server gives no reason: why nothing was reserved, and that nobody answered. */
const reasons = {
  free: ['errorMessages.general_error', 'errorMessages.problem_reaching_server'],
  prepaid: ['reservations.create-reservation-failed', 'errorMessages.sending-you-order-failed-please-try-again'],
};

/** Brings reservations of tables to the server and their prepayments to the bank. */
@Injectable({ providedIn: 'root' })
export class ReservationSubmission {
  private readonly state = injectState();
  private readonly data = inject(DataStorageService);
  private readonly dialogs = injectDialogs();
  private readonly lists = inject(CustomerLists);
  private readonly gateways = inject(PaymentGatewaysService);

  /** Answers with what the server said; with nothing when it said nothing. The customer knows of a failure. */
  async send(request: ReservationRequest): Promise<Made | undefined> {
    const { customer_id } = this.state.user() ?? {};
    const reservation = { ...request, customer_id };
    void this.dialogs.open(sendingOrder, { texts: 'popups.sending-reservation.' });
    const answer = await this.post(reservation);
    this.dialogs.close(sendingOrder.kind);
    // Whoever has signed out meanwhile asks for nothing any more.
    if (answer?.success || customer_id !== this.state.user()?.customer_id) return answer;

    const [refused, lost] = reasons[request.prepay_amount ? 'prepaid' : 'free'];
    if (!answer) void this.dialogs.alert(lost, { header: 'errorMessages.alert' });
    else void this.dialogs.alert(answer.comment_id || answer.comments ? this.dialogs.reason(answer) : refused);
    return answer;
  }

  /**
   * Two requests at most, and the very same: so the server can tell that it has the reservation already. Whatever it says,
   * the customer's list knows better.
   */
  private async post(reservation: ReservationRequest): Promise<Made | undefined> {
    const begun = Date.now();
    for (let posts = 1; ; posts++) {
      const answer = await answerOf(this.data.createReservation({ reservation }));
      if (answer === undefined || answer?.success) return answer;
      if (!answer && posts === 1) await delay(5000);
      if (this.state.user()?.customer_id !== reservation.customer_id) return undefined;
      const made = await this.findMade(reservation);
      if (made || answer || posts === 2 || isTooLate(begun)) return made ?? answer ?? undefined;
    }
  }

  /**
   * The table may be theirs though the answer was lost, also where it counts as taken now. One that is paid already is
   * another one.
   */
  private async findMade({ table_id = 'no_table', availablePeriod, seats, prepay_amount }: ReservationRequest) {
    const answer = await this.lists.loadReservations();
    const made = answer?.success
      ? answer.reservations.find(
          one =>
            one.table_id === table_id &&
            Number(one.numberofseats) === seats &&
            Number(one.date) === Number(availablePeriod.start) &&
            (prepay_amount ? one.res_status === 'pendingPayment' : !isOff(one)),
        )
      : undefined;
    return made && { success: true as const, reservation: made };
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

  /** Whether it was paid comes over the channel. */
  async pay({ res_id, store_id, prepay_amount }: Reservation, again = false) {
    const gateway = this.gateway(store_id);
    const order = { order_id: res_id, store_id };
    if (gateway)
      await this.gateways.pay({
        gateway,
        purpose: 'reservation',
        order,
        amount: Number(prepay_amount),
        again,
      });
  }
}
