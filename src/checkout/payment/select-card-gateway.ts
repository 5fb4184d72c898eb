import { ChangeDetectionStrategy, Component, input } from '@angular/core';
import { bankIcon } from '../../core/pictures';
import type { StorePaymentGateway } from '../../core/records/payment';
import { ChoiceComponent } from '../../ui/choice';
import { injectPopup } from '../../ui/dialogs';
import { PopupShellComponent } from '../../ui/popup-shell';
import { gatewayInfo } from './gateways';
import { brandIconsOf } from './payment-icons';

/** Lets the customer choose the bank that saves a new card. */
@Component({
  selector: 'app-select-payment-gateway-tokenization',
  imports: [ChoiceComponent, PopupShellComponent],
  changeDetection: ChangeDetectionStrategy.OnPush,
  template: `
    <app-popup-shell title="payment-cards.modals.select-payment-gateway-tokenization.select-payment-gateway">
      @for (gateway of paymentGateways(); track gateway.id + gateway.store_id) {
        <button appChoice (click)="popup.close(gateway)">
          @if (gatewayInfo(gateway.id).icon; as logo) {
            <img
              [alt]="logo.name ?? gateway.id"
              [src]="bankIcon(logo.file)"
              [attr.width]="logo.widths[2]"
              [attr.height]="logo.widths[2] ? null : 30"
              [class.invert]="logo.inverted"
            />
          }
          <span>
            @for (brand of brandIconsOf(gateway.cards); track brand.file) {
              <img alt="" [src]="bankIcon(brand.file)" [width]="brand.widths[0]" [class.invert]="brand.inverted" />
            }
          </span>
        </button>
      }
    </app-popup-shell>
  `,
  styles: `
    img {
      vertical-align: middle;
    }

    span {
      display: flex;
      flex-wrap: wrap;
      gap: var(--space-1) var(--space-2);
      align-items: center;
      margin-top: var(--space-1);
    }
  `,
})
export class SelectPaymentGatewayTokenizationComponent {
  readonly paymentGateways = input.required<StorePaymentGateway[]>();

  readonly popup = injectPopup<StorePaymentGateway>();
  protected readonly bankIcon = bankIcon;
  protected readonly gatewayInfo = gatewayInfo;
  protected readonly brandIconsOf = brandIconsOf;
}
