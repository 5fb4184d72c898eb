import { Injectable, inject } from '@angular/core';
import { delay } from 'es-toolkit';
import { DataStorageService, responseOrNull } from '../../core/data/data-storage';
import type { OrderKey } from '../../core/data/requests';
import type { PiraeusCardPaymentResponse, ApiResponse } from '../../core/data/responses';
import { withLock } from '../../core/data/with-lock';
import type { BillingInfo } from '../../core/records/payment';
import { SetCurrentPendingPaymentPiraeusOrder } from '../../core/store/orders';
import { injectState } from '../../core/store/state';
import { injectDialogs } from '../../ui/dialogs';
import { asPayable } from './payable';
import { PaymentStatus, injectPaymentCheck } from './payment-check';
import type { Payment } from './payment-page';
import { RecentCharges } from './recent-charges';
import { cardDataFor, tokenOf } from './saved-cards';

/** Pays orders with saved cards. A lock across tabs, and a check before each payment, prevent double payments. */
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

  /**
   * Starts a payment that the card holder has to confirm on a page of the bank. `CardConfirmation` fetches the URL of
   * that page.
   */
  async chargeAfterConfirmation(payment: Payment, billingInfo: BillingInfo) {
    const details = { ...this.detailsOf(payment), billingInfo, card_type: payment.card?.cardType?.Name ?? '' };
    const response = await this.send(details, () => this.data.piraeusCheckoutRecurring3ds(details));
    if (!response) return;
    const { do_not_show_response_popup: hidesResponse, last_payment_timestamp } = response;
    if (!response.success || !hidesResponse) return this.showResult(response);
    const { order_id, store_id } = details;
    // Removes the order that `send()` has added, because the card holder still has to confirm the payment.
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
      token: tokenOf(cardDataFor(card, store_id)),
    };
  }

  private send<T>(order: OrderKey, request: () => Promise<ApiResponse<T>>): Promise<ApiResponse<T> | undefined> {
    return withLock('payment', async () => {
      if (!(await this.canPay(asPayable('order', order)))) return undefined;
      const hideSpinner = this.dialogs.showSpinner();
      // Saves the charge before the request, because the app may be closed before the response arrives.
      this.recentCharges.add(order);
      const response = await responseOrNull(request());
      hideSpinner();
      // Only a refusal proves that the card was not charged. Without a response, the card may have been charged.
      if (response?.success === false) this.recentCharges.remove(order);
      else {
        this.recentCharges.add(order);
        this.paymentStatus.markLeftForBank();
      }
      if (response === null) void this.dialogs.alertUnreachable();
      return response ?? undefined;
    });
  }

  /** Shows the server's message, if any. The delay lets the customer see the page first. */
  private async showResult(response: ApiResponse<PiraeusCardPaymentResponse | object>) {
    if (response.success && !response.comment_id && !response.comments) return;
    await delay(1500);
    await this.dialogs.alert(this.dialogs.serverMessage(response));
  }
}
