import { ChangeDetectionStrategy, Component, inject, signal } from '@angular/core';
import { IonButton } from '@ionic/angular/ion-button';
import { TranslatePipe } from '@ngx-translate/core';
import type { InvoiceData } from '../../core/records/invoice';
import { injectState } from '../../core/store/state';
import { InvoiceCompany } from '../../customer/record/invoice-company';
import { isCompleteCompany } from '../../customer/record/invoice-entries';
import { injectDialogs, injectPopup } from '../../ui/dialogs';
import { EmptyComponent } from '../../ui/empty';
import { PopupShellComponent } from '../../ui/popup-shell';
import { Spinner } from '../../ui/spinner';
import { invoiceFormPopup } from '../popups';
import { injectCompanyList } from './company-list';
import { InvoiceEntryComponent } from './invoice-entry';

const keyPrefix = 'cart.cart-components.invoice';
const listKeyPrefix = 'cart.cart-components.invoice.invoice-list-modal';

/** Popup to select the company for the invoice, and to add, edit or delete companies. */
@Component({
  selector: 'app-invoice-list-modal',
  imports: [EmptyComponent, InvoiceEntryComponent, IonButton, PopupShellComponent, Spinner, TranslatePipe],
  changeDetection: ChangeDetectionStrategy.OnPush,
  template: `
    <app-popup-shell [title]="listKeyPrefix + '.select-invoice-data'">
      <div [attr.role]="companies.entries().length ? 'list' : null">
        @for (entry of companies.entries(); track $index) {
          <!-- Customers can't complete a company that the store manages. -->
          @let isComplete = companies.isManagedByStore() || isCompleteCompany(entry);
          @let hasCustomerCode = !companies.isManagedByStore() || !!entry.migration_customer_id;
          <app-invoice-entry [entry]="entry" [brief]="companies.isManagedByStore()">
            @if (!companies.isManagedByStore()) {
              <ion-button size="small" fill="clear" color="danger" [disabled]="deleting()" (click)="remove(entry)">
                {{ keyPrefix + '.delete' | translate }}
              </ion-button>
            }
            @if (!companies.isManagedByStore()) {
              <ion-button size="small" fill="clear" [disabled]="deleting()" (click)="edit(entry)">
                {{ keyPrefix + '.edit' | translate }}
              </ion-button>
            }
            <ion-button
              [size]="companies.isManagedByStore() ? 'default' : 'small'"
              [fill]="companies.isManagedByStore() ? 'solid' : 'clear'"
              [disabled]="deleting() || !isComplete || !hasCustomerCode"
              (click)="selectInvoice(entry)"
            >
              {{ keyPrefix + (companies.isManagedByStore() ? '.select-vatnumber' : '.select') | translate }}
            </ion-button>
            @if (!isComplete) {
              <p class="note">{{ listKeyPrefix + '.please-fill-all-data-to-select-invoice' | translate }}</p>
            }
            @if (!hasCustomerCode) {
              <p class="note">{{ listKeyPrefix + '.customer-code-missing' | translate }}</p>
            }
          </app-invoice-entry>
        } @empty {
          <app-empty icon="assets/icons/receipt.svg" [text]="keyPrefix + '.no-invoice-data'" />
        }
      </div>
      @if (companies.canAddCompany()) {
        <ion-button slot="footer" [disabled]="deleting()" (click)="edit()">
          @if (deleting()) {
            <ion-spinner />
          } @else {
            {{ listKeyPrefix + '.new-invoice-data' | translate }}
          }
        </ion-button>
      }
    </app-popup-shell>
  `,
  styles: `
    .note {
      color: var(--categoriesWarningColor);
      text-align: center;
    }
  `,
})
export class InvoiceListModalComponent {
  readonly popup = injectPopup<InvoiceData>();
  private readonly state = injectState();
  private readonly dialogs = injectDialogs();
  private readonly invoiceCompany = inject(InvoiceCompany);

  protected readonly keyPrefix = keyPrefix;
  protected readonly listKeyPrefix = listKeyPrefix;
  protected readonly isCompleteCompany = isCompleteCompany;

  protected readonly companies = injectCompanyList();
  protected readonly deleting = signal(false);

  protected async selectInvoice(company: InvoiceData) {
    const changesCart = this.companies.isManagedByStore() && this.state.now(({ cart }) => cart.products?.length);
    const question = `${keyPrefix}.your-cart-will-be-changed-based-on-your-selected-invoice-data`;
    if (changesCart && !(await this.dialogs.confirm(question))) return;
    this.invoiceCompany.choose(company);
    this.popup.close({ ...company, enabled: true });
  }

  protected async edit(company?: InvoiceData) {
    const chosenCompany = await this.dialogs.open(invoiceFormPopup, { invoiceForEdit: company });
    if (chosenCompany) this.popup.close(chosenCompany);
  }

  protected async remove(company: InvoiceData) {
    const options = {
      header: `${listKeyPrefix}.attention`,
      yes: `${listKeyPrefix}.delete`,
      no: `${listKeyPrefix}.cancel`,
    };
    if (!(await this.dialogs.confirm(`${listKeyPrefix}.do-you-want-to-delete-invoice-data`, options))) return;
    this.deleting.set(true);
    const deleted = await this.invoiceCompany.remove(company, { failure: `${listKeyPrefix}.error-occured-on-delete` });
    this.deleting.set(false);
    if (deleted) void this.dialogs.toast(`${listKeyPrefix}.successfully-deleted-invoice`, { color: 'primary' });
  }
}
