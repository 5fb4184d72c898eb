import { ChangeDetectionStrategy, Component, computed, inject, input } from '@angular/core';
import { IonButton } from '@ionic/angular/ion-button';
import { TranslatePipe } from '@ngx-translate/core';
import { injectState } from '../../core/store/state';
import { injectPopup } from '../../ui/dialogs';
import { PopupShellComponent } from '../../ui/popup-shell';
import { Spinner } from '../../ui/spinner';
import { FinalPrice } from '../price/final-price';
import { CartAlertsService } from './cart-alerts';
import { onCartEmptied } from './cart-emptied';
import { selectIsPaidOnline } from './order-request';
import { OrderSubmission } from './order-submission';
import { OrderSummaryComponent } from './order-summary';

/** Popup with a summary of the order. Its button sends the order, or continues to the payment. */
@Component({
  selector: 'app-send-order-popup',
  imports: [IonButton, OrderSummaryComponent, PopupShellComponent, Spinner, TranslatePipe],
  changeDetection: ChangeDetectionStrategy.OnPush,
  template: `
    <app-popup-shell [title]="keyPrefix() + (isPaidOnline() ? 'order-info' : 'send-order')">
      <app-order-summary [hideZeroTotal]="!isPaidOnline()" />
      <ion-button
        slot="footer"
        [shape]="isBookingApp() ? 'round' : undefined"
        [disabled]="isPricePending()"
        (click)="proceed()"
      >
        @if (isPricePending()) {
          <ion-spinner />
        } @else {
          {{ keyPrefix() + (isPaidOnline() ? 'continue-to-payment' : 'send-order-button') | translate }}
        }
      </ion-button>
    </app-popup-shell>
  `,
  styles: `
    ion-button {
      animation: pulse 0.6s 0.5s;
    }

    @keyframes pulse {
      50% {
        scale: 1.04;
      }
    }
  `,
})
export class SendOrderPopupComponent {
  /** True if the order is paid online after this summary. */
  readonly isPaidOnline = input(false);

  readonly popup = injectPopup<'continue'>();
  private readonly state = injectState();
  protected readonly isBookingApp = this.state.isBookingApp;
  protected readonly keyPrefix = computed(() =>
    this.isBookingApp() ? 'reservation-app.reservation-send-order-popup.' : 'popups.send-order-popup.',
  );
  private readonly alerts = inject(CartAlertsService);
  private readonly submission = inject(OrderSubmission);
  /** True while the displayed total is outdated. */
  protected readonly isPricePending = inject(FinalPrice).pending;

  constructor() {
    onCartEmptied(() => this.popup.close());
  }

  protected proceed() {
    // Free orders are not paid online. If a new price has made the order free, or no longer free, opens the right
    // summary.
    if (this.state.now(selectIsPaidOnline) !== this.isPaidOnline()) {
      this.popup.close();
      return this.alerts.confirmOrder();
    }
    if (this.isPaidOnline()) this.popup.close('continue');
    else void this.submission.submit();
  }
}
