import { DestroyRef, Injectable, inject } from '@angular/core';
import { takeUntilDestroyed } from '@angular/core/rxjs-interop';
import { Observable, defer, filter, first, repeat, switchMap, take, timer } from 'rxjs';
import { serverTime } from '../../core/server-time';
import { injectState } from '../../core/store/state';
import { CustomerLists } from '../../customer/lists/customer-lists';
import { clock } from '../../ui/dates/clock';
import { injectDialogs, injectPopup } from '../../ui/dialogs';
import { type PaymentTarget, paymentProblem, tooLate } from './payable';
import { RecentCharges } from './recent-charges';

const reloadList = (lists: CustomerLists, type: PaymentTarget['type']) =>
  type === 'order' ? lists.loadOrders() : lists.loadReservations();

/**
 * Asks the server how something stands, before money is taken for it: another window, or a bank's page whose word has not
 * arrived, may have been quicker. If it can't be paid, the customer knows why.
 */
export function injectPaymentCheck() {
  const state = injectState();
  const dialogs = injectDialogs();
  const lists = inject(CustomerLists);
  const recentCharges = inject(RecentCharges);

  return async (target: PaymentTarget): Promise<boolean> => {
    const hideSpinner = dialogs.loading();
    const response = await reloadList(lists, target.type);
    hideSpinner();
    // The customer has signed out meanwhile.
    if (response === undefined) return false;
    if (!response?.success) {
      void (response ? dialogs.alertError(response) : dialogs.alertUnreachable());
      return false;
    }
    const problem = state.now(all => paymentProblem(target, all, serverTime()));
    const isCharged = recentCharges.isPending(target);
    if (problem || isCharged) void dialogs.alert(problem ?? 'payments.under-way');
    return !problem && !isCharged;
  };
}

/** Tells how a payment has ended: a bank may take some seconds to let the server know that it has been made. */
@Injectable({ providedIn: 'root' })
export class PaymentStatus {
  private readonly state = injectState();
  private readonly lists = inject(CustomerLists);
  private readonly recentCharges = inject(RecentCharges);
  /** When the customer has last come back from a bank. */
  private returnedAt = 0;

  /** From now on they may be paying. */
  markLeftForBank() {
    this.returnedAt = Infinity;
  }

  /**
   * Emits why nothing can be paid any more, or null once the server surely has no payment: 4 s after the customer's return,
   * and a minute after a saved card was charged. As long as somebody listens, requests the list at once, 4 s after the
   * return, and again 4 s after each response that leaves it open.
   */
  poll(target: PaymentTarget): Observable<string | null> {
    const returnedAt = (this.returnedAt = Math.min(this.returnedAt, Date.now()));
    return defer(() => this.check(target, Math.max(returnedAt + 4000, this.recentCharges.pendingUntil(target)))).pipe(
      repeat({ delay: times => timer(times > 1 ? 4000 : returnedAt + 4000 - Date.now()) }),
      first(result => result !== undefined),
    );
  }

  private async check(target: PaymentTarget, certainAt: number) {
    const isCertain = Date.now() >= certainAt;
    const response = this.state.user() ? await reloadList(this.lists, target.type) : undefined;
    const problem = this.state.now(all => paymentProblem(target, all, serverTime()));
    // Without an answer the customer has gone.
    return problem ?? (response === undefined || (isCertain && response?.success) ? null : undefined);
  }
}

/** Has a popup close once that which it is about can't be paid any more. That time has run out the customer is told. */
export function injectPaymentEnd() {
  const state = injectState();
  const dialogs = injectDialogs();
  const popup = injectPopup();
  const destroyRef = inject(DestroyRef);

  return (target: PaymentTarget) =>
    clock
      .pipe(
        switchMap(now => state.watch(all => paymentProblem(target, all, now))),
        filter(Boolean),
        take(1),
        takeUntilDestroyed(destroyRef),
      )
      .subscribe(problem => {
        popup.close();
        if (problem === tooLate) void dialogs.alert(problem);
      });
}
