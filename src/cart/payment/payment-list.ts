import { ChangeDetectionStrategy, Component, computed, inject, output } from '@angular/core';
import { TranslatePipe, translate } from '@ngx-translate/core';
import { gatewayInfo } from '../../checkout/payment/gateways';
import { PaymentChoice } from '../../checkout/payment/payment-choice';
import { type PaymentIcon, brandIconsOf } from '../../checkout/payment/payment-icons';
import { bankIcon } from '../../core/pictures';
import type { PaymentGatewayId } from '../../core/records/payment';

@Component({
  selector: 'app-payment-list',
  imports: [TranslatePipe],
  changeDetection: ChangeDetectionStrategy.OnPush,
  host: { role: 'radiogroup', '[attr.aria-label]': 'label()' },
  template: `
    @for (row of rows(); track row.id) {
      <label [class.off]="row.disabled">
        <input
          type="radio"
          name="payment-method"
          [checked]="row.id === paymentChoice.selectedMethod()"
          [disabled]="row.disabled"
          (change)="selected.emit(row.id)"
        />
        <span class="name">
          {{ row.label | translate }}
          @for (note of row.notes; track note.text) {
            <small [class.good]="note.isPositive">{{ note.text | translate }}</small>
          }
        </span>
        <span class="signs">
          @for (icon of row.icons; track icon.file) {
            <img
              [alt]="icon.name ?? ''"
              [src]="bankIcon(icon.file)"
              [width]="icon.widths[0]"
              [class.invert]="icon.inverted"
            />
          }
        </span>
      </label>
    }
  `,
  styles: `
    :host {
      display: grid;
    }

    label {
      display: flex;
      gap: var(--space-3);
      align-items: center;
      min-height: 52px;
      padding: var(--space-2) 0;
      cursor: pointer;

      & + & {
        border-top: 1px solid var(--line);
      }
    }

    .off {
      cursor: default;

      .signs {
        opacity: 0.4;
      }
    }

    .name {
      flex: 1;
      min-width: 94px;
    }

    small {
      display: block;
      color: var(--ion-color-danger);
      font-size: var(--type-xs);
    }

    .good {
      color: var(--ion-color-success);
    }

    .signs {
      display: flex;
      flex-wrap: wrap;
      gap: var(--space-1) var(--space-2);
      align-items: center;
      justify-content: end;
    }

    /* Reserves the height, so that the list doesn't move when the icons of a second row load. */
    .signs img {
      min-height: 23px;
      object-fit: contain;
    }
  `,
})
export class PaymentListComponent {
  readonly selected = output<PaymentGatewayId>();

  protected readonly label = translate('cart.cart-components.payment-methods.payment-methods');
  protected readonly paymentChoice = inject(PaymentChoice);
  protected readonly bankIcon = bankIcon;
  protected readonly rows = computed(() =>
    this.paymentChoice.options().map(({ id, gateway, ...option }) => ({
      ...option,
      id,
      label: this.paymentChoice.label(id),
      icons: [...brandIconsOf(gateway.cards), gatewayInfo(id).icon].filter((icon): icon is PaymentIcon => !!icon),
    })),
  );
}
