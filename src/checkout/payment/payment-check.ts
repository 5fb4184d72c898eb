import { DestroyRef, Injectable, inject } from '@angular/core';
import { takeUntilDestroyed } from '@angular/core/rxjs-interop';
import { Observable, defer, filter, first, repeat, switchMap, take, timer } from 'rxjs';
import { serverTime } from '../../core/server-time';
import { injectState } from '../../core/store/state';
import { CustomerLists } from '../../customer/lists/customer-lists';
import { clock } from '../../ui/dates/clock';
import { injectDialogs, injectPopup } from '../../ui/dialogs';
import { type Payable, paymentProblem, tooLateText } from './payable';
import { RecentCharges } from './recent-charges';

const reloadList = (customerLists: CustomerLists, type: Payable['type']) =>
  type === 'order' ? customerLists.loadOrders() : customerLists.loadReservations();

/**
 * Returns a function that reloads an order or reservation and resolves with whether it can be paid. If not, shows the
 * reason. This prevents a second payment if the first was made in another window, or is not confirmed yet.
 */
export function injectPaymentCheck() {
  const state = injectState();
  const dialogs = injectDialogs();
  const customerLists = inject(CustomerLists);
  const recentCharges = inject(RecentCharges);

  return async (payable: Payable): Promise<boolean> => {
    const hideSpinner = dialogs.showSpinner();
    const response = await reloadList(customerLists, payable.type);
    hideSpinner();
    // The response is `undefined` if the customer has signed out meanwhile.
    if (response === undefined) return false;
    if (!response?.success) {
      void (response ? dialogs.alertError(response) : dialogs.alertUnreachable());
      return false;
    }
    const problem = state.now(appState => paymentProblem(payable, appState, serverTime()));
    const isCharged = recentCharges.isPending(payable);
    if (problem || isCharged) void dialogs.alert(problem ?? 'payments.under-way');
    return !problem && !isCharged;
  };
}

/** Finds out whether a payment was made. Banks may take some seconds to confirm the payment to the server. */
@Injectable({ providedIn: 'root' })
export class PaymentStatus {
  private readonly state = injectState();
  private readonly customerLists = inject(CustomerLists);
  private readonly recentCharges = inject(RecentCharges);
  /** Time when the customer came back from a bank's page: 0 if none was opened, `Infinity` while it may be open. */
  private returnedAt = 0;

  /** Call this before a bank's page opens. */
  markLeftForBank() {
    this.returnedAt = Infinity;
  }

  /**
   * Loads the orders or reservations every 4 seconds until it is clear whether `payable` was paid. Then emits once:
   *
   * - the reason why `payable` can't be paid any more, for example because it is paid
   * - or `null` if it can still be paid. Since banks may confirm a payment late, this takes at least 4 seconds after
   *   the return from the bank's page, or a minute after the charge of a saved card.
   */
  poll(payable: Payable): Observable<string | null> {
    const returnedAt = (this.returnedAt = Math.min(this.returnedAt, Date.now()));
    return defer(() => this.check(payable, Math.max(returnedAt + 4000, this.recentCharges.pendingUntil(payable)))).pipe(
      repeat({ delay: times => timer(times > 1 ? 4000 : returnedAt + 4000 - Date.now()) }),
      first(result => result !== undefined),
    );
  }

  /** Returns the result of `poll()`, or `undefined` if `poll()` has to check again. */
  private async check(payable: Payable, waitUntil: number) {
    const hasWaited = Date.now() >= waitUntil;
    const response = this.state.user() ? await reloadList(this.customerLists, payable.type) : undefined;
    const problem = this.state.now(appState => paymentProblem(payable, appState, serverTime()));
    // If the customer has signed out, `response` is `undefined`, so checking again would be useless.
    return problem ?? (response === undefined || (hasWaited && response?.success) ? null : undefined);
  }
}

/**
 * Returns a function that closes the popup once an order or reservation can't be paid any more. If the time for paying
 * is over, also shows a message.
 */
export function injectCloseWhenUnpayable() {
  const state = injectState();
  const dialogs = injectDialogs();
  const popup = injectPopup();
  const destroyRef = inject(DestroyRef);

  return (payable: Payable) =>
    clock
      .pipe(
        switchMap(now => state.watch(appState => paymentProblem(payable, appState, now))),
        filter(Boolean),
        take(1),
        takeUntilDestroyed(destroyRef),
      )
      .subscribe(problem => {
        popup.close();
        if (problem === tooLateText) void dialogs.alert(problem);
      });
}
