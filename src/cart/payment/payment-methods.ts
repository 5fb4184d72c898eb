import { ChangeDetectionStrategy, Component, computed, inject } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import { gatewayInfo } from '../../checkout/payment/gateways';
import { PaymentChoice } from '../../checkout/payment/payment-choice';
import { bankIcon } from '../../core/pictures';
import { registerCheckoutValidator } from '../../core/store/checkout-validators';
import { injectState } from '../../core/store/state';
import { injectDialogs } from '../../ui/dialogs';
import { IconComponent } from '../../ui/icon';
import { CheckboxPromotionsComponent } from '../coupons/checkbox-promotions';
import { InvoiceComponent } from '../customer/invoice';
import { selectPaymentPopup } from '../popups';
import { PaymentListComponent } from './payment-list';

/** Payment methods for the order. Bookings show only the selected method; a tap on it opens the list. */
@Component({
  selector: 'app-payment-methods',
  imports: [CheckboxPromotionsComponent, InvoiceComponent, IconComponent, PaymentListComponent, TranslatePipe],
  changeDetection: ChangeDetectionStrategy.OnPush,
  host: { id: 'payments-methods' },
  template: `
    @if (isBookingApp()) {
      @let hasSeveral = paymentChoice.options().length > 1;
      <button type="button" [disabled]="!hasSeveral" (click)="choosePayment()">
        <app-icon src="assets/icons/card.svg" />
        {{ selectedLabel() | translate }}
        @if (bankLogo(); as logo) {
          <img
            [alt]="logo.name ?? ''"
            [src]="bankIcon(logo.file)"
            [width]="logo.widths[0]"
            [class.invert]="logo.inverted"
          />
        }
        @if (hasSeveral) {
          <app-icon src="assets/icons/chevron-right.svg" />
        }
      </button>
    } @else if (!state.currentStore()?.hidePaymentGateways) {
      <h3>{{ 'cart.cart-components.payment-methods.payment-methods' | translate }}</h3>
      <app-checkbox-promotions forOnlinePayment />
      <app-payment-list (selected)="paymentChoice.choose($event)" />
    }
    @if (!isBookingApp()) {
      <app-invoice />
    }
  `,
  styles: `
    :host {
      display: block;

      /* Hides the card if the store shows neither payment methods nor invoices. */
      &:has(> app-invoice:only-child:empty) {
        display: none;
      }
    }

    button {
      display: flex;
      gap: var(--space-3);
      align-items: center;
      width: 100%;
      min-height: 48px;
      padding: 0;
      border: 0;
      background: none;
    }

    app-icon {
      font-size: 22px;
    }
  `,
})
export class PaymentMethodsComponent {
  protected readonly state = injectState();
  private readonly dialogs = injectDialogs();
  protected readonly paymentChoice = inject(PaymentChoice);
  protected readonly isBookingApp = this.state.isBookingApp;
  protected readonly selectedLabel = computed(() => {
    const id = this.paymentChoice.selectedMethod();
    return id ? this.paymentChoice.label(id) : 'reservation-app.please-select';
  });

  /** Logo of the bank. Needed because several payment methods have the same name. */
  protected readonly bankLogo = computed(() => gatewayInfo(this.paymentChoice.selectedMethod()).icon);
  protected readonly bankIcon = bankIcon;

  constructor() {
    registerCheckoutValidator('payments-methods', () => ({
      errorMessages: this.paymentChoice.selectedMethod()
        ? []
        : ['cart.cart-components.payment-methods.please-select-payment-method'],
    }));
  }

  protected async choosePayment() {
    const id = await this.dialogs.open(selectPaymentPopup);
    if (id) this.paymentChoice.choose(id);
  }
}
