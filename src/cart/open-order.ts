import { ChangeDetectionStrategy, Component, inject } from '@angular/core';
import { toSignal } from '@angular/core/rxjs-interop';
import { Router } from '@angular/router';
import { IonButton } from '@ionic/angular/ion-button';
import { TranslatePipe } from '@ngx-translate/core';
import { switchMap } from 'rxjs';
import { selectOpenOrder, reminders } from '../checkout/payment/open-orders';
import { OrderSubmission } from '../checkout/sending/order-submission';
import type { Order } from '../core/records/order';
import { injectState } from '../core/store/state';
import { AnalyticsService } from '../customer/analytics/analytics';
import { clock } from '../ui/dates/clock';

/** Reminds the customer of an open order before they make another one. */
@Component({
  selector: 'app-open-order',
  imports: [IonButton, TranslatePipe],
  changeDetection: ChangeDetectionStrategy.OnPush,
  template: `
    @if (!isSending() && order(); as order) {
      <div>
        <b>{{ messages[order.status] ?? '' | translate }}</b>
        <ion-button size="small" color="light" (click)="openOrderPage(order)">
          {{ (order.status === 'pendingPayment' ? 'cart.complete-payment' : 'cart.see-your-order') | translate }}
        </ion-button>
      </div>
    }
  `,
  styles: `
    div {
      display: flex;
      flex-wrap: wrap;
      gap: var(--space-2) var(--space-4);
      align-items: center;
      justify-content: center;
      padding: var(--space-2) var(--space-4);
      background: var(--ion-color-danger);
      color: var(--ion-color-danger-contrast);
      text-align: center;
    }
  `,
})
export class OpenOrderComponent {
  private readonly state = injectState();
  private readonly router = inject(Router);
  private readonly analytics = inject(AnalyticsService);

  /**
   * True while an order is being sent. The reminder is then hidden, because the new order may already be in the list.
   */
  protected readonly isSending = inject(OrderSubmission).sending;
  protected readonly messages = reminders;
  /** The open order. Checked regularly, because unpaid orders expire. */
  protected readonly order = toSignal(
    clock.pipe(switchMap(now => this.state.watch(state => selectOpenOrder(state, now)))),
  );

  protected openOrderPage({ status, store_id, order_id }: Order) {
    this.analytics.report('pending_order_cart_button_pressed');
    const page = status === 'pendingPayment' ? ['/orders', store_id, order_id] : ['/orders'];
    void this.router.navigate(page, { replaceUrl: true });
  }
}
