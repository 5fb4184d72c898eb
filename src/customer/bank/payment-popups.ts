import { Injectable, inject, signal } from '@angular/core';
import type { Payment } from '../../checkout/payment/payment-page';
import type { ApiResult } from '../../core/records/api-result';
import type { Order } from '../../core/records/order';
import { frameFlags } from '../../core/store/orders';
import { injectState } from '../../core/store/state';
import { closeInApp } from '../../platform/browser';
import { injectDialogs } from '../../ui/dialogs';
import { cardConfirmationPopup } from '../popups';
import { CardConfirmation } from './card-confirmation';

const notice = 'bank-notice';
/** Stands in the app while the customer is on a bank's page outside it. */
const wait = 'navigationToBankModal';

/** With these a payment is confirmed later: the customer has nothing left to do at their pages. */
const promise: Order['selectedPaymentMethodID'][] = ['braintree', 'paypal'];

/** Opens and closes what goes with a payment when the server says so. */
@Injectable({ providedIn: 'root' })
export class PaymentPopups {
  private readonly state = injectState();
  private readonly dialogs = injectDialogs();
  private readonly confirmation = inject(CardConfirmation);
  /** From the first question of the bank until it is known what has come of it. */
  readonly underWay = signal<Payment | undefined>(undefined);

  /** Once an order is paid, closes the pages of its bank, unless something else is just being paid in this window. */
  closeLeftOpen({ order_id, store_id, status, payment_id, selectedPaymentMethodID }: Order) {
    const { purpose, order } = this.underWay() ?? {};
    // The guests of a table share its account, and often pay at the same moment.
    if (purpose && (purpose !== 'order' || order?.order_id !== order_id || order.store_id !== store_id)) return;
    const promised = status === 'processingPayment' && promise.includes(selectedPaymentMethodID);
    if (!payment_id || !(status === 'pending' || promised)) return;
    this.state.dispatch(...Object.values(frameFlags).map(SetFlag => new SetFlag(false)));
    [notice, cardConfirmationPopup.id, wait].forEach(this.dialogs.close);
    void closeInApp();
  }

  showConfirmation(address: string) {
    // Guests at a table share an account: only the one who is paying has to confirm.
    if (this.state.user()?.only_dinein && !this.underWay()) return;
    this.dialogs.close(wait);
    this.dialogs.close(notice);
    this.confirmation.show(address);
  }

  showNotice(event: ApiResult) {
    this.dialogs.close(notice);
    this.dialogs.close(cardConfirmationPopup.id);
    void this.dialogs.alert(this.dialogs.errorText(event), {
      id: notice,
      header: 'information',
      backdropDismiss: false,
    });
  }
}
