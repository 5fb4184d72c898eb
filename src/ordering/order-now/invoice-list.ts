import { ChangeDetectionStrategy, Component } from '@angular/core';
import type { InvoiceData } from '../../core/records/invoice';
import { SetMigrationCustomerID } from '../../core/store/auth';
import { SetSelectedInvoice } from '../../core/store/checkout';
import { injectState } from '../../core/store/state';
import { ChoiceComponent } from '../../ui/choice';
import { injectPopup } from '../../ui/dialogs';
import { PopupShellComponent } from '../../ui/popup-shell';

// TODO(land): the customer's companies with all that can be done to them
@Component({
  selector: 'app-invoice-list-modal',
  imports: [ChoiceComponent, PopupShellComponent],
  changeDetection: ChangeDetectionStrategy.OnPush,
  template: `
    <app-popup-shell title="cart.cart-components.invoice.vat-number">
      @for (company of state.user()?.invoiceData; track company.vatNumber) {
        <button appChoice [name]="company.company_name" (click)="choose(company)">{{ company.vatNumber }}</button>
      }
    </app-popup-shell>
  `,
})
export class InvoiceListModalComponent {
  readonly popup = injectPopup<InvoiceData>();
  protected readonly state = injectState();

  protected choose(company: InvoiceData) {
    this.state.dispatch(
      new SetSelectedInvoice({ ...company, enabled: true }),
      new SetMigrationCustomerID(company.migration_customer_id ?? null),
    );
    this.popup.close(company);
  }
}
