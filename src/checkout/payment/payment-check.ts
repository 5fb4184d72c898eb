import { DestroyRef, Injectable, inject } from '@angular/core';
import { takeUntilDestroyed } from '@angular/core/rxjs-interop';
import { Observable, defer, filter, first, repeat, switchMap, take, timer } from 'rxjs';
import { serverTime } from '../../core/server-time';
import { injectState } from '../../core/store/state';
import { CustomerLists } from '../../customer/lists/customer-lists';
import { clock } from '../../ui/dates/clock';
import { injectDialogs, injectPopup } from '../../ui/dialogs';
import { type PaymentTarget, paymentProblem, tooLate } from './payable';

const loadDues = (lists: CustomerLists, type: PaymentTarget['type']) =>
  type === 'order' ? lists.loadOrders() : lists.loadReservations();

/**
 * Asks the server how something stands, before money is taken for it: another window, or a bank's page whose word has not
 * arrived, may have been quicker. If it can't be paid, the customer knows why.
 */
export function injectPaymentCheck() {
  const state = injectState();
  const dialogs = injectDialogs();
  const lists = inject(CustomerLists);

  return async (due: PaymentTarget): Promise<boolean> => {
    const done = dialogs.loading();
    const answer = await loadDues(lists, due.type);
    done();
    // The customer has signed out meanwhile.
    if (answer === undefined) return false;
    if (!answer?.success) {
      void (answer ? dialogs.alertError(answer) : dialogs.alertUnreachable());
      return false;
    }
    const problem = state.now(all => paymentProblem(due, all, serverTime()));
    if (problem) void dialogs.alert(problem);
    return !problem;
  };
}

/** Tells how a payment has ended: a bank may take some seconds to let the server know that it has been made. */
@Injectable({ providedIn: 'root' })
export class PaymentNews {
  private readonly state = injectState();
  private readonly lists = inject(CustomerLists);
  /** When the customer has last come back from a bank. */
  private back = 0;
  private patience = 4000;

  /** From now on they may be paying. */
  leave(patience = 4000) {
    this.back = Infinity;
    this.patience = patience;
  }

  /**
   * They are back. Tells why nothing can be paid any more, or null once the server surely has no payment. It is asked at
   * once, 4 s after the return and from then on until it answers, as long as somebody listens.
   */
  ask(due: PaymentTarget): Observable<string | null> {
    const back = (this.back = Math.min(this.back, Date.now()));
    return defer(() => this.look(due, back + this.patience)).pipe(
      repeat({ delay: times => timer(times > 1 ? 4000 : back + 4000 - Date.now()) }),
      first(news => news !== undefined),
    );
  }

  private async look(due: PaymentTarget, surely: number) {
    const late = Date.now() >= surely;
    const answer = this.state.user() ? await loadDues(this.lists, due.type) : undefined;
    const problem = this.state.now(all => paymentProblem(due, all, serverTime()));
    // Without an answer the customer has gone.
    return problem ?? (answer === undefined || (late && answer?.success) ? null : undefined);
  }
}

/** Has a popup close once that which it is about can't be paid any more. That time has run out the customer is told. */
export function injectPaymentEnd() {
  const state = injectState();
  const dialogs = injectDialogs();
  const popup = injectPopup();
  const owner = inject(DestroyRef);

  return (due: PaymentTarget) =>
    clock
      .pipe(
        switchMap(now => state.watch(all => paymentProblem(due, all, now))),
        filter(Boolean),
        take(1),
        takeUntilDestroyed(owner),
      )
      .subscribe(problem => {
        popup.close();
        if (problem === tooLate) void dialogs.alert(problem);
      });
}
