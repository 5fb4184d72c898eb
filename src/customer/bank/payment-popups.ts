import { Injectable, inject, signal } from '@angular/core';
import type { Payment } from '../../checkout/payment/payment-page';
import { SessionStorage } from '../../core/data/local-storage';
import type { ApiResult } from '../../core/records/api-result';
import type { Order } from '../../core/records/order';
import { frameFlags } from '../../core/store/orders';
import { injectState } from '../../core/store/state';
import { closeInApp } from '../../platform/browser';
import { injectDialogs } from '../../ui/dialogs';
import { cardConfirmationPopup } from '../popups';
import { CardConfirmation } from './card-confirmation';

const noticeId = 'bank-notice';
/** Stands in the app while the customer is on a bank's page outside it. */
const navigationToBankId = 'navigationToBankModal';

/** With these a payment is confirmed later: the customer has nothing left to do at their pages. */
const confirmedLater: Order['selectedPaymentMethodID'][] = ['braintree', 'paypal'];

/** Opens and closes what goes with a payment when the server says so. */
@Injectable({ providedIn: 'root' })
export class PaymentPopups {
  private readonly state = injectState();
  private readonly dialogs = injectDialogs();
  private readonly confirmation = inject(CardConfirmation);
  private readonly sessionStorage = inject(SessionStorage);
  /** From the first question of the bank until it is known what has come of it. */
  readonly underWay = signal<Payment | undefined>(undefined);

  /** Once an order is paid, closes the pages of its bank, unless something else is just being paid in this window. */
  closePaymentPages({ order_id, store_id, status, payment_id, selectedPaymentMethodID }: Order) {
    const { purpose, order } = this.underWay() ?? {};
    // The guests of a table share its account, and often pay at the same moment.
    if (purpose && (purpose !== 'order' || order?.order_id !== order_id || order.store_id !== store_id)) return;
    const isConfirmedLater = status === 'processingPayment' && confirmedLater.includes(selectedPaymentMethodID);
    if (!payment_id || !(status === 'pending' || isConfirmedLater)) return;
    this.state.dispatch(...Object.values(frameFlags).map(SetFlag => new SetFlag(false)));
    [noticeId, cardConfirmationPopup.id, navigationToBankId].forEach(this.dialogs.close);
    void closeInApp();
  }

  showConfirmation(url: string) {
    if (this.isForOtherGuest()) return;
    this.dialogs.close(navigationToBankId);
    this.dialogs.close(noticeId);
    this.confirmation.show(url);
  }

  showNotice(event: ApiResult) {
    if (this.isForOtherGuest()) return;
    this.dialogs.close(noticeId);
    this.dialogs.close(cardConfirmationPopup.id);
    void this.dialogs.alert(this.dialogs.errorText(event), {
      id: noticeId,
      header: 'information',
      backdropDismiss: false,
    });
  }

  /**
   * Guests at a table share an account, and the bank doesn't say whose payment it means. `underWay` ends with a reload, and
   * soon after the customer has closed the popup beside the bank's page; then the guest's own order tells whether they pay.
   */
  private isForOtherGuest(): boolean {
    if (!this.state.user()?.only_dinein || this.underWay()) return false;
    const ownOrderId = this.sessionStorage.read('tableAccount')?.order_id;
    const order = this.state.now(({ orders }) => orders.ordersArray?.find(({ order_id }) => order_id === ownOrderId));
    return !ownOrderId || (!!order && order.status !== 'pendingPayment');
  }
}
