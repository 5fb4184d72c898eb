import { ChangeDetectionStrategy, Component, inject } from '@angular/core';
import { IonButton } from '@ionic/angular/ion-button';
import { TranslatePipe } from '@ngx-translate/core';
import type { InvoiceData } from '../core/records/invoice';
import { injectState } from '../core/store/state';
import { InvoiceCompany } from '../customer/record/invoice-company';
import { injectCompanyList } from '../ordering/invoices/company-list';
import { InvoiceEntryComponent } from '../ordering/invoices/invoice-entry';
import { invoiceFormPopup } from '../ordering/popups';
import { injectDialogs } from '../ui/dialogs';
import { IconComponent } from '../ui/icon';

/** The customer's saved companies for invoices. */
@Component({
  selector: 'app-invoice-data',
  imports: [InvoiceEntryComponent, IonButton, IconComponent, TranslatePipe],
  changeDetection: ChangeDetectionStrategy.OnPush,
  template: `
    <header>
      <h2>{{ 'pages.invoice-data' | translate }}</h2>
      @if (state.currentStore() && companies.canAddCompany()) {
        <button
          type="button"
          class="icon-button"
          [attr.aria-label]="'cart.cart-components.invoice.invoice-list-modal.new-invoice-data' | translate"
          (click)="edit()"
        >
          <app-icon src="assets/icons/plus.svg" />
        </button>
      }
    </header>
    <div [attr.role]="companies.entries().length ? 'list' : null">
      @for (entry of companies.entries(); track $index) {
        <app-invoice-entry [entry]="entry">
          <!-- One block for each button: Angular can't project two buttons of the same block into a slot. -->
          @if (!companies.isManagedByStore()) {
            <ion-button fill="clear" (click)="edit(entry)">
              {{ 'invoice-data.edit' | translate }}
            </ion-button>
          }
          @if (!companies.isManagedByStore()) {
            <ion-button fill="clear" color="danger" (click)="remove(entry)">
              {{ 'invoice-data.delete' | translate }}
            </ion-button>
          }
        </app-invoice-entry>
      } @empty {
        <p>{{ 'invoice-data.no-invoice-data' | translate }}</p>
      }
    </div>
  `,
  styles: `
    :host {
      display: block;
    }

    header {
      display: flex;
      align-items: center;
      justify-content: space-between;
      min-height: 48px;
    }

    h2 {
      font-size: var(--type-m);
    }

    p {
      color: var(--text-soft);
    }

    app-invoice-entry {
      --buttons: end;
    }
  `,
})
export class InvoiceDataComponent {
  protected readonly state = injectState();
  private readonly dialogs = injectDialogs();
  private readonly invoiceCompany = inject(InvoiceCompany);

  protected readonly companies = injectCompanyList();

  protected edit(entry?: InvoiceData) {
    void this.dialogs.open(invoiceFormPopup, { invoiceForEdit: entry, fromAccountPage: true });
  }

  protected async remove(entry: InvoiceData) {
    const options = { header: 'invoice-data.attention!', yes: 'OK', no: 'invoice-data.cancel' };
    const confirmed = await this.dialogs.confirm('invoice-data.do-you-want-to-delete-your-invoice-data', options);
    if (confirmed) await this.invoiceCompany.remove(entry);
  }
}
