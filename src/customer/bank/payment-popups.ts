import { Injectable, inject, signal } from '@angular/core';
import { pairwise } from 'rxjs';
import { SessionStorage } from '../../core/data/local-storage';
import type { OrderKey } from '../../core/data/requests';
import type { ApiResult } from '../../core/records/api-result';
import type { Order } from '../../core/records/order';
import { frameFlags } from '../../core/store/orders';
import { isSameOrder, selectOrder } from '../../core/store/selectors';
import { injectState } from '../../core/store/state';
import { closeInAppPage } from '../../platform/browser';
import { injectDialogs } from '../../ui/dialogs';
import { cardConfirmationPopup, navigationToBankPopup } from '../popups';
import { CardConfirmation } from './card-confirmation';

const noticeId = 'bank-notice';

/** Payment methods whose page closes before the confirmation, since the customer has nothing left to do there. */
const closedBeforeConfirmation: Order['selectedPaymentMethodID'][] = ['braintree', 'paypal'];

/** Returns whether the customer has nothing left to do on the bank's page. */
const isDoneAtBank = ({ status, payment_id, selectedPaymentMethodID }: Order) =>
  !!payment_id &&
  status !== 'pendingPayment' &&
  (status !== 'processingPayment' || closedBeforeConfirmation.includes(selectedPaymentMethodID));

/** Opens and closes popups of a payment when the server reports its progress. */
@Injectable({ providedIn: 'root' })
export class PaymentPopups {
  private readonly state = injectState();
  private readonly dialogs = injectDialogs();
  private readonly confirmation = inject(CardConfirmation);
  private readonly sessionStorage = inject(SessionStorage);
  /** Payment in progress, from opening the bank's page until the result is known. */
  readonly currentPayment = signal<{ purpose: string; order?: OrderKey } | undefined>(undefined);

  /** Closes the bank's pages once an order is paid, whether an event or a reloaded list reports it. */
  startListening() {
    this.state
      .watch(({ pendingOrders }) => pendingOrders.pendingOrders.filter(order => !isDoneAtBank(order)))
      .pipe(pairwise())
      .subscribe(([formerlyUnpaid]) => {
        // The list of all orders also contains those that the store has completed meanwhile.
        const orders = formerlyUnpaid.map(order => this.state.now(selectOrder(order)));
        for (const order of orders) if (order && isDoneAtBank(order)) this.closePaymentPages(order);
      });
  }

  /** Closes the bank's pages, unless another payment is in progress in this window. */
  private closePaymentPages(paidOrder: Order) {
    const { purpose, order } = this.currentPayment() ?? {};
    // Ignores payments of other orders: guests at a table share an account and often pay at the same time.
    if (purpose && (purpose !== 'order' || !order || !isSameOrder(order, paidOrder))) return;
    this.state.dispatch(...Object.values(frameFlags).map(SetFlag => new SetFlag(false)));
    [noticeId, cardConfirmationPopup.id, navigationToBankPopup.id].forEach(this.dialogs.close);
    void closeInAppPage();
  }

  showConfirmation(url: string) {
    if (this.isForOtherGuest()) return;
    this.dialogs.close(navigationToBankPopup.id);
    this.dialogs.close(noticeId);
    this.confirmation.show(url);
  }

  showNotice(event: ApiResult) {
    if (this.isForOtherGuest()) return;
    this.dialogs.close(noticeId);
    this.dialogs.close(cardConfirmationPopup.id);
    void this.dialogs.alert(this.dialogs.serverMessage(event), {
      id: noticeId,
      header: 'information',
      backdropDismiss: false,
    });
  }

  /**
   * Returns true if the bank's page probably belongs to another guest at the table. Guests share an account, and the
   * bank doesn't say whose payment needs confirmation.
   *
   * `currentPayment` is undefined if the guest has reloaded the page or closed the payment popup while paying. In these
   * cases, the status of the guest's own order decides.
   */
  private isForOtherGuest(): boolean {
    if (!this.state.user()?.only_dinein || this.currentPayment()) return false;
    const ownOrderId = this.sessionStorage.read('tableAccount')?.order_id;
    const ownOrder = this.state.now(({ orders }) =>
      orders.ordersArray?.find(({ order_id }) => order_id === ownOrderId),
    );
    return !ownOrderId || (!!ownOrder && ownOrder.status !== 'pendingPayment');
  }
}
