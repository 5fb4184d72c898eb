import {
  ChangeDetectionStrategy,
  Component,
  DestroyRef,
  ElementRef,
  computed,
  inject,
  input,
  linkedSignal,
  signal,
} from '@angular/core';
import { IonButton } from '@ionic/angular/ion-button';
import { IonInput } from '@ionic/angular/ion-input';
import { TranslatePipe, translate } from '@ngx-translate/core';
import { pick, pickBy } from 'es-toolkit';
import type { InvoiceData } from '../../core/records/invoice';
import { injectState } from '../../core/store/state';
import { CustomerRecord } from '../../customer/record/customer-record';
import { InvoiceCompany } from '../../customer/record/invoice-company';
import { companyFields, findEntry } from '../../customer/record/invoice-entries';
import { AutofocusDirective } from '../../ui/autofocus';
import { injectDialogs, injectPopup } from '../../ui/dialogs';
import { injectDraft } from '../../ui/draft';
import { IconComponent } from '../../ui/icon';
import { InvalidDirective, showInvalid } from '../../ui/invalid';
import { PopupShellComponent } from '../../ui/popup-shell';
import { Spinner } from '../../ui/spinner';

const keyPrefix = 'cart.cart-components.invoice.invoice-add-edit-modal';
const labels = {
  company_name: 'company-name',
  company_address: 'company-address',
  vatOffice: 'vat-office',
  activity: 'activity',
};

/**
 * Form for a company. For a new company, the customer first enters the VAT number. The server then fills in the
 * registered data.
 *
 * If the customer closes the form, their input is kept as a draft, but a new company without a name is removed.
 *
 * With a table's account, the company is used for this order only, because the next guest uses the same account.
 */
@Component({
  selector: 'app-invoice-add-edit-modal',
  imports: [
    AutofocusDirective,
    IconComponent,
    InvalidDirective,
    IonButton,
    IonInput,
    PopupShellComponent,
    Spinner,
    TranslatePipe,
  ],
  changeDetection: ChangeDetectionStrategy.OnPush,
  templateUrl: './invoice-add-edit.html',
  styleUrl: './invoice-add-edit.scss',
})
export class InvoiceAddEditModalComponent {
  /** Undefined for a new company. */
  readonly invoiceForEdit = input<InvoiceData>();
  /** True on the account page, where a saved company isn't selected for the order. */
  readonly fromAccountPage = input(false);

  /** Closes with the company if it was selected for the order. */
  readonly popup = injectPopup<InvoiceData>();
  private readonly host: HTMLElement = inject(ElementRef).nativeElement;
  private readonly state = injectState();
  private readonly dialogs = injectDialogs();
  private readonly destroyRef = inject(DestroyRef);
  private readonly record = inject(CustomerRecord);
  private readonly invoiceCompany = inject(InvoiceCompany);

  protected readonly keyPrefix = keyPrefix;
  protected readonly fields = companyFields.map(name => ({ name, label: `${keyPrefix}.${labels[name]}` }));

  protected readonly company = linkedSignal(this.invoiceForEdit);
  private readonly fieldsDraft = injectDraft<Partial<InvoiceData>>(() => `company ${this.company()?.vatNumber}`);
  protected readonly fieldValues = computed(() => ({
    ...pick(this.company() ?? ({} as InvoiceData), [...companyFields]),
    ...this.fieldsDraft.value(),
  }));
  private readonly vatNumberDraft = injectDraft<string>(() => 'new company');
  protected readonly vatNumber = computed(() => this.vatNumberDraft.value() ?? '');
  /** Fields are read-only while saving, since later input would not be saved. */
  protected readonly saving = signal(false);

  protected readonly isVatNumberValid = computed(() => this.vatNumber().length === 9);
  private readonly isComplete = computed(() =>
    this.company() ? companyFields.every(field => this.fieldValues()[field]) : this.isVatNumberValid(),
  );
  private readonly heading = translate(() => `${keyPrefix}.${this.company() ? 'edit' : 'new'}-invoice-data`);
  protected readonly title = computed(() => [this.heading(), this.company()?.vatNumber].filter(Boolean).join(': '));
  /** True once a new VAT number is saved; the first of the other fields then gets the focus. */
  protected isNewlyAdded = false;
  private readonly isTableAccount = computed(() => !!this.state.user()?.only_dinein);

  constructor() {
    this.destroyRef.onDestroy(() => this.removeNameless());
  }

  /** Removes spaces, which copied VAT numbers often contain. */
  protected onVatNumberInput(text: string) {
    this.vatNumberDraft.write(text.replace(/\s/g, ''));
  }

  protected onFieldInput(name: (typeof companyFields)[number], text: string) {
    this.fieldsDraft.write({ ...this.fieldsDraft.value(), [name]: text });
  }

  protected async addCompany() {
    if (!this.isComplete()) return showInvalid(this.host);
    if (this.saving()) return;
    const vatNumber = this.vatNumber();
    if (!/^\d+$/.test(vatNumber)) return void this.dialogs.toast(`${keyPrefix}.vat-number-can-contain-only-chars`);
    const hasSameNumber = (item: InvoiceData) => item.vatNumber === vatNumber;
    const findInList = () => this.state.user()?.invoiceData?.find(hasSameNumber);
    const company: InvoiceData = { vatNumber, timestamp: Date.now() };
    // Adds the company to the customer's list. If the list already has this VAT number, the form shows the existing
    // company instead.
    if (!findInList() && !(await this.save(list => (list.some(hasSameNumber) ? list : [...list, company])))) return;
    this.isNewlyAdded = true;
    this.company.set(findInList() ?? company);
    if (this.isTableAccount()) await this.removeCompanies(hasSameNumber);
    else if (this.company()?.company_name) this.vatNumberDraft.drop();
    else if (this.destroyRef.destroyed) this.removeNameless();
  }

  protected async saveCompany() {
    if (!this.isComplete()) return showInvalid(this.host);
    const original = this.company()!;
    const fields = pick(this.fieldValues(), [...companyFields]);
    const withChanges = (company: InvoiceData): InvoiceData => ({
      vatNumber: company.vatNumber,
      ...pickBy(pick(company, ['migration_customer_id', 'checked']), Boolean),
      ...fields,
    });
    const updateList = (list: InvoiceData[]) => {
      const company = findEntry(list, original);
      return company
        ? list.map(item => (item === company ? withChanges(item) : item))
        : [...list, withChanges(original)];
    };
    if (!this.isTableAccount() && !(await this.save(updateList))) return;
    this.fieldsDraft.drop();
    this.vatNumberDraft.drop();
    const isForOrder = this.isForOrder(original);
    if (isForOrder) this.invoiceCompany.choose(withChanges(original));
    this.popup.close(isForOrder ? withChanges(original) : undefined);
  }

  private async save(change: (list: InvoiceData[]) => InvoiceData[]): Promise<boolean> {
    this.saving.set(true);
    const saved = await this.record.save(({ invoiceData = [] }) => ({ invoiceData: change(invoiceData) }), {
      failure: `${keyPrefix}.an-error-occured-on-add-invoice`,
    });
    this.saving.set(false);
    return saved;
  }

  /** Removes a new company if the customer closes the form without entering its name. */
  private removeNameless() {
    const { vatNumber } = this.company() ?? {};
    const isNameless = (company: InvoiceData) => company.vatNumber === vatNumber && !company.company_name;
    if (this.isNewlyAdded && this.state.user()?.invoiceData?.some(isNameless)) void this.removeCompanies(isNameless);
  }

  private removeCompanies(isRemoved: (company: InvoiceData) => boolean) {
    return this.record.save(
      ({ invoiceData = [] }) => ({ invoiceData: invoiceData.filter(company => !isRemoved(company)) }),
      {
        quiet: true,
      },
    );
  }

  /**
   * Returns true if the order uses this company: either it is already selected, or no company is selected and the form
   * was opened for an order.
   */
  private isForOrder({ vatNumber }: InvoiceData): boolean {
    const selectedCompany = this.state.now(({ selectedInvoice }) => selectedInvoice.selectedInvoice);
    return selectedCompany
      ? selectedCompany.vatNumber === vatNumber
      : !this.fromAccountPage() && !this.destroyRef.destroyed;
  }
}
