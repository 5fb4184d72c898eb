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
import { PaymentStatus, injectPaymentCheck } from './payment-check';
import type { Payment } from './payment-page';
import { RecentCharges } from './recent-charges';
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
  private readonly paymentStatus = inject(PaymentStatus);
  private readonly recentCharges = inject(RecentCharges);

  async charge(payment: Payment) {
    const selectedPaymentMethodID = payment.gateway.id;
    const details = { ...this.detailsOf(payment), selectedPaymentMethodID, viva3ds: false } as const;
    const response = await this.send(details, () => this.data.createCardRecurringTransaction(details));
    if (response) await this.showResult(response);
  }

  /** The bank first wants the card holder to agree; where, it has yet to say. */
  async confirm(payment: Payment, billingInfo: BillingInfo) {
    const details = { ...this.detailsOf(payment), billingInfo, card_type: payment.card?.cardType?.Name ?? '' };
    const response = await this.send(details, () => this.data.piraeusCheckoutRecurring3ds(details));
    if (!response) return;
    const { do_not_show_response_popup: hidesResponse, last_payment_timestamp } = response;
    if (!response.success || !hidesResponse) return this.showResult(response);
    const { order_id, store_id } = details;
    // Nothing is charged before the card holder has agreed.
    this.recentCharges.remove({ order_id, store_id });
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

  private send<T>(order: OrderKey, request: () => Promise<ApiResponse<T>>): Promise<ApiResponse<T> | undefined> {
    return withLock('payment', async () => {
      if (!(await this.canPay({ type: 'order', ...order }))) return undefined;
      const hideSpinner = this.dialogs.loading();
      // The page may be closed before the response arrives.
      this.recentCharges.add(order);
      const response = await request().catch(() => undefined);
      hideSpinner();
      // Without a response, the card may have been charged, too.
      if (response?.success === false) this.recentCharges.remove(order);
      else {
        this.recentCharges.add(order);
        this.paymentStatus.markLeftForBank();
      }
      if (response) return response;
      void this.dialogs.alertUnreachable();
      return undefined;
    });
  }

  /** After a moment, in which the customer sees where they are. */
  private async showResult(response: ApiResponse<PiraeusCardPaymentResponse | object>) {
    if (response.success && !response.comment_id && !response.comments) return;
    await delay(1500);
    await this.dialogs.alert(this.dialogs.errorText(response));
  }
}
