import { DestroyRef, inject } from '@angular/core';
import { takeUntilDestroyed } from '@angular/core/rxjs-interop';
import { delay } from 'es-toolkit';
import { filter, switchMap, take } from 'rxjs';
import { serverTime } from '../../core/server-time';
import { injectState } from '../../core/store/state';
import { CustomerLists } from '../../realtime/customer-lists';
import { clock } from '../../ui/dates/clock';
import { injectDialogs, injectPopup } from '../../ui/dialogs';
import { type Due, paymentProblem, tooLate } from './payable';

const loadDues = (lists: CustomerLists, type: Due['type']) =>
  type === 'order' ? lists.loadOrders() : lists.loadReservations();

/**
 * Asks the server how something stands, before money is taken for it: another window, or a bank's page whose word has not
 * arrived, may have been quicker. If it can't be paid, the customer knows why.
 */
export function injectPaymentCheck() {
  const state = injectState();
  const dialogs = injectDialogs();
  const lists = inject(CustomerLists);

  return async (due: Due): Promise<boolean> => {
    const done = dialogs.loading();
    const answer = await loadDues(lists, due.type);
    done();
    // Whoever has signed out meanwhile pays for nothing.
    if (answer === undefined) return false;
    if (!answer?.success) {
      void (answer ? dialogs.refusal(answer) : dialogs.unreachable());
      return false;
    }
    const problem = state.now(all => paymentProblem(due, all, serverTime()));
    if (problem) void dialogs.alert(problem);
    return !problem;
  };
}

/** Whoever comes from the bank may have paid without the channel having told. Nobody has to wait for long. */
export function injectPaymentNews() {
  const lists = inject(CustomerLists);
  return async (type: Due['type']) => {
    await Promise.race([loadDues(lists, type), delay(5000)]);
  };
}

/** Has a popup close once that which it is about can't be paid any more. That time has run out the customer is told. */
export function injectPaymentEnd() {
  const state = injectState();
  const dialogs = injectDialogs();
  const popup = injectPopup();
  const owner = inject(DestroyRef);

  return (due: Due) =>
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
