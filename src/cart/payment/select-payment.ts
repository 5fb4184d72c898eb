import { ChangeDetectionStrategy, Component } from '@angular/core';
import type { PaymentGatewayId } from '../../core/records/payment';
import { injectPopup } from '../../ui/dialogs';
import { PopupShellComponent } from '../../ui/popup-shell';
import { PaymentListComponent } from './payment-list';

@Component({
  selector: 'app-reservation-select-payment-method-modal',
  imports: [PaymentListComponent, PopupShellComponent],
  changeDetection: ChangeDetectionStrategy.OnPush,
  template: `
    <app-popup-shell title="reservation-app.please-select">
      <app-payment-list (selected)="popup.close($event)" />
    </app-popup-shell>
  `,
})
export class ReservationSelectPaymentMethodModalComponent {
  readonly popup = injectPopup<PaymentGatewayId>();
}
