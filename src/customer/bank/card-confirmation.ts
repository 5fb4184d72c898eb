import { Injectable, inject } from '@angular/core';
import { EMPTY, filter, firstValueFrom, interval, mergeMap, switchMap, takeUntil, tap, timer } from 'rxjs';
import { DataStorageService } from '../../core/data/data-storage';
import type { ApiResponse } from '../../core/data/responses';
import type { PendingCardPayment } from '../../core/records/payment';
import { SetCurrentPendingPaymentPiraeusOrder, SetFetchOrdersAgainTimestamp } from '../../core/store/orders';
import { injectState } from '../../core/store/state';
import { safeUrl } from '../../platform/browser';
import { injectDialogs } from '../../ui/dialogs';
import { cardConfirmationPopup } from '../popups';

/** Values of `comment_id` that end the polling, because no URL will follow. */
const finalCommentIds = [
  'status_changed_fetch_orders',
  'order_supposed_to_be_canceled',
  'order_not_found',
  'order_last_payment_timestamp_does_not_match',
];

/** Shows the bank's page on which the customer confirms a card payment (3-D Secure). */
@Injectable({ providedIn: 'root' })
export class CardConfirmation {
  private readonly state = injectState();
  private readonly data = inject(DataStorageService);
  private readonly dialogs = injectDialogs();
  private pageClosed: Promise<unknown> = Promise.resolve();

  /**
   * Polls for the URL of the bank's page after a payment with a saved card. The server gets the URL from the bank only
   * after a few seconds.
   */
  startListening() {
    this.state
      .watch(state => state.orders.piraeusPendingPaymentOrder, { audit: 200 })
      .pipe(
        switchMap(order =>
          order?.order_id && order.store_id && order.last_payment_timestamp ? this.pollForUrl(order) : EMPTY,
        ),
      )
      .subscribe(response => this.handleResponse(response));
  }

  /** Opens the bank's page, unless one is open already. */
  show(url: string) {
    const piraeus_3ds_url = safeUrl(url);
    if (!piraeus_3ds_url) return;
    const size: [number, number] = [Math.min(innerWidth, 700), innerHeight > 900 ? 850 : innerHeight - 100];
    // If the popup is already open, `open()` resolves at once. The former `pageClosed` still waits until it closes.
    this.pageClosed = Promise.all([
      this.pageClosed,
      this.dialogs.open(cardConfirmationPopup, { piraeus_3ds_url }, { size }),
    ]);
    // The URL is known, so polling can stop.
    this.stopPolling();
  }

  /** Resolves once polling has ended and the bank's page, if one was opened, is closed. */
  async whenClosed() {
    await firstValueFrom(this.state.watch(({ orders }) => !orders.piraeusPendingPaymentOrder).pipe(filter(Boolean)));
    await this.pageClosed;
  }

  /** Requests the URL every four seconds, four times at most, then waits for the last response. */
  private pollForUrl(order: PendingCardPayment) {
    return interval(4000).pipe(
      takeUntil(timer(16_300)),
      mergeMap(() => this.data.getPiraeusHtml3ds(order).catch(() => null)),
      tap({ complete: () => this.stopPolling() }),
    );
  }

  private handleResponse(response: ApiResponse<{ piraeus_3ds_url?: string }> | null) {
    if (response?.success && response.piraeus_3ds_url) return this.show(response.piraeus_3ds_url);
    if (!response?.comment_id || !finalCommentIds.includes(response.comment_id)) return;
    if (response.comment_id === 'status_changed_fetch_orders')
      this.state.dispatch(new SetFetchOrdersAgainTimestamp(`${Date.now()}`));
    this.stopPolling();
  }

  private stopPolling() {
    this.state.dispatch(new SetCurrentPendingPaymentPiraeusOrder(null));
  }
}
