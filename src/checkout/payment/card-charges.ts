import { Injectable, inject } from '@angular/core';
import { delay } from 'es-toolkit';
import { DataStorageService } from '../../core/data/data-storage';
import type { OrderKey } from '../../core/data/requests';
import type { PiraeusCardPaymentResponse, ApiResponse } from '../../core/data/responses';
import { withLock } from '../../core/data/with-lock';
import type { BillingInfo } from '../../core/records/payment';
import { SetCurrentPendingPaymentPiraeusOrder } from '../../core/store/orders';
import { injectState } from '../../core/store/state';
import { injectDialogs } from '../../ui/dialogs';
import { PaymentNews, injectPaymentCheck } from './payment-check';
import type { Payment } from './payment-page';
import { entryFor, tokenOf } from './saved-cards';

/**
 * Pays orders with saved cards, without a page of the bank or with one that only confirms. One window at a time does so,
 * and only for an order that nobody has paid yet.
 */
@Injectable({ providedIn: 'root' })
export class CardCharges {
  private readonly state = injectState();
  private readonly data = inject(DataStorageService);
  private readonly dialogs = injectDialogs();
  private readonly canPay = injectPaymentCheck();
  private readonly news = inject(PaymentNews);

  async charge(payment: Payment) {
    const selectedPaymentMethodID = payment.gateway.id;
    const details = { ...this.detailsOf(payment), selectedPaymentMethodID, viva3ds: false } as const;
    const answer = await this.ask(details, () => this.data.createCardRecurringTransaction(details));
    // The bank has the money, whenever the order says so.
    if (answer?.success) this.news.leave(60_000);
    if (answer) await this.report(answer);
  }

  /** The bank first wants the card holder to agree; where, it has yet to say. */
  async confirm(payment: Payment, billingInfo: BillingInfo) {
    const details = { ...this.detailsOf(payment), billingInfo, card_type: payment.card?.cardType?.Name ?? '' };
    const answer = await this.ask(details, () => this.data.piraeusCheckoutRecurring3ds(details));
    if (!answer) return;
    const { do_not_show_response_popup: quiet, last_payment_timestamp } = answer;
    if (!answer.success || !quiet) return this.report(answer);
    const { order_id, store_id } = details;
    if (!last_payment_timestamp) return;
    this.state.dispatch(new SetCurrentPendingPaymentPiraeusOrder({ order_id, store_id, last_payment_timestamp }));
  }

  private detailsOf({ gateway: { store_id }, order, card }: Payment) {
    return {
      order_id: order?.order_id ?? '',
      store_id,
      languageCode: this.state.language(),
      card_number: card?.number,
      token: tokenOf(entryFor(card, store_id)),
    };
  }

  private ask<T>(order: OrderKey, request: () => Promise<ApiResponse<T>>): Promise<ApiResponse<T> | undefined> {
    return withLock('payment', async () => {
      if (!(await this.canPay({ type: 'order', ...order }))) return undefined;
      const done = this.dialogs.loading();
      const answer = await request().catch(() => undefined);
      done();
      // Unless the bank has refused, the card may have been charged: only the order knows.
      if (answer?.success !== false) this.news.leave();
      if (answer) return answer;
      void this.dialogs.alertUnreachable();
      return undefined;
    });
  }

  /** After a moment, in which the customer sees where they are. */
  private async report(answer: ApiResponse<PiraeusCardPaymentResponse | object>) {
    if (answer.success && !answer.comment_id && !answer.comments) return;
    await delay(1500);
    await this.dialogs.alert(this.dialogs.errorText(answer));
  }
}
