import { Injectable, inject } from '@angular/core';
import { Action } from '@ngrx/store';
import type { Answer } from '../core/records/answer';
import type { Order } from '../core/records/order';
import {
  SetBraintreePopupOpen,
  SetEthnikiPopupOpen,
  SetKlarnaPopupOpen,
  SetNbgSimplifyPopupOpen,
  SetPaypalPopupOpen,
} from '../core/store/orders';
import { injectState } from '../core/store/state';
import { closeInApp } from '../platform/browser';
import { injectDialogs } from '../ui/dialogs';
import { BankPage } from './bank-page';
import { bankPage } from './popups';

const notice = 'bank-notice';
/** Stands in the app while the customer is on a bank's page outside it. */
const wait = 'navigationToBankModal';

interface Left {
  actions?: Action[];
  popups?: string[];
  /** The bank's page may still be open over the phone app. */
  browser?: boolean;
}

/** What a settled payment leaves open, by the order's status and payment method. */
const leftOpen: Partial<Record<string, Left>> = {
  'pending klarna': { actions: [new SetKlarnaPopupOpen(false)] },
  'pending ethniki': { actions: [new SetEthnikiPopupOpen(false)] },
  'pending nbg_simplify': { actions: [new SetNbgSimplifyPopupOpen(false)] },
  'pending piraeus': { popups: [notice, bankPage.kind], browser: true },
  pending: { popups: [wait], browser: true },
  'processingPayment braintree': { actions: [new SetBraintreePopupOpen(false)] },
  'processingPayment paypal': { actions: [new SetPaypalPopupOpen(false)], browser: true },
};

/** Opens and closes what goes with a payment when the server says so. */
@Injectable({ providedIn: 'root' })
export class PaymentPopups {
  private readonly state = injectState();
  private readonly dialogs = injectDialogs();
  private readonly bank = inject(BankPage);

  closeLeftOpen({ status, payment_id, selectedPaymentMethodID }: Order) {
    const left = leftOpen[`${status} ${selectedPaymentMethodID}`] ?? leftOpen[status];
    if (!payment_id || !left) return;
    const { actions = [], popups = [], browser } = left;
    this.state.dispatch(...actions);
    popups.forEach(this.dialogs.close);
    if (browser) void closeInApp();
  }

  showBank(address: string) {
    this.endWait();
    this.dialogs.close(notice);
    this.bank.show(address);
  }

  showNotice(event: Answer) {
    this.endWait();
    this.dialogs.close(notice);
    this.dialogs.close(bankPage.kind);
    void this.dialogs.alert(this.dialogs.reason(event), {
      kind: notice,
      header: 'information',
      backdropDismiss: false,
    });
  }

  endWait() {
    this.dialogs.close(wait);
  }
}
