import { ChangeDetectionStrategy, Component } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import { injectState } from '../core/store/state';
import { invoiceListPopup } from '../ordering/popups';
import { injectDialogs } from '../ui/dialogs';

/** Shows the customer's company, which decides on products and prices. A tap lets the customer select another one. */
@Component({
  selector: 'app-company-choice',
  imports: [TranslatePipe],
  changeDetection: ChangeDetectionStrategy.OnPush,
  template: `
    <button type="button" (click)="dialogs.open(companyListPopup)">
      {{ 'catalog.cart-catalog.vatNumber' | translate }}:
      {{ vatNumber() ?? ('catalog.cart-catalog.no-selection' | translate) }}
    </button>
  `,
  styles: `
    button {
      min-height: 44px;
      padding: 0 var(--space-4);
      border: 0;
      border-radius: var(--round);
      background: var(--soft);
      font-weight: 600;
      cursor: pointer;
    }
  `,
})
export class CompanyChoiceComponent {
  protected readonly dialogs = injectDialogs();
  protected readonly companyListPopup = invoiceListPopup;
  protected readonly vatNumber = injectState().select(
    ({ selectedInvoice }) => selectedInvoice.selectedInvoice?.vatNumber,
  );
}
