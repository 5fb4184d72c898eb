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
import { FocusedDirective } from '../../ui/autofocus';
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
 * A new company begins with its VAT number, which is saved at once: the server looks it up and fills in what the
 * register has. The rest is for the customer to complete. A customer who gives up finds what they have typed when they
 * come back, and no company without a name on their list. The account of a table, which the next guest uses, keeps
 * none: there a company is for the order alone.
 */
@Component({
  selector: 'app-invoice-add-edit-modal',
  imports: [
    FocusedDirective,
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
  /** None for a new company. */
  readonly invoiceForEdit = input<InvoiceData>();
  /** There the customer keeps the list, and has no order in mind. */
  readonly fromAccountPage = input(false);

  /** Answers with the company when the order has got it. */
  readonly popup = injectPopup<InvoiceData>();
  private readonly host: HTMLElement = inject(ElementRef).nativeElement;
  private readonly state = injectState();
  private readonly dialogs = injectDialogs();
  private readonly owner = inject(DestroyRef);
  private readonly record = inject(CustomerRecord);
  private readonly invoiceCompany = inject(InvoiceCompany);

  protected readonly keyPrefix = keyPrefix;
  protected readonly fields = companyFields.map(name => ({ name, label: `${keyPrefix}.${labels[name]}` }));

  protected readonly entry = linkedSignal(this.invoiceForEdit);
  private readonly fieldsDraft = injectDraft<Partial<InvoiceData>>(() => `company ${this.entry()?.vatNumber}`);
  protected readonly draft = computed(() => ({
    ...pick(this.entry() ?? ({} as InvoiceData), [...companyFields]),
    ...this.fieldsDraft.value(),
  }));
  private readonly vatNumberDraft = injectDraft<string>(() => 'new company');
  protected readonly vatNumber = computed(() => this.vatNumberDraft.value() ?? '');
  /** What is typed now would no longer be part of it. */
  protected readonly saving = signal(false);

  protected readonly isVatNumberValid = computed(() => this.vatNumber().length === 9);
  private readonly isComplete = computed(() =>
    this.entry() ? companyFields.every(field => this.draft()[field]) : this.isVatNumberValid(),
  );
  private readonly heading = translate(() => `${keyPrefix}.${this.entry() ? 'edit' : 'new'}-invoice-data`);
  protected readonly title = computed(() => [this.heading(), this.entry()?.vatNumber].filter(Boolean).join(': '));
  /** The number has just been sent: the customer goes on with the first field. */
  protected isAdded = false;
  private readonly atTable = computed(() => !!this.state.user()?.only_dinein);

  constructor() {
    this.owner.onDestroy(() => this.removeNameless());
  }

  /** Documents, from which it may be copied, have it in groups of digits. */
  protected onVatNumberInput(text: string) {
    this.vatNumberDraft.write(text.replace(/\s/g, ''));
  }

  protected onFieldInput(name: (typeof companyFields)[number], text: string) {
    this.fieldsDraft.write({ ...this.fieldsDraft.value(), [name]: text });
  }

  protected async add() {
    if (!this.isComplete()) return showInvalid(this.host);
    if (this.saving()) return;
    const vatNumber = this.vatNumber();
    if (!/^\d+$/.test(vatNumber)) return void this.dialogs.toast(`${keyPrefix}.vat-number-can-contain-only-chars`);
    const isSame = (item: InvoiceData) => item.vatNumber === vatNumber;
    const findListed = () => this.state.user()?.invoiceData?.find(isSame);
    const entry: InvoiceData = { vatNumber, timestamp: Date.now() };
    // One that is on the list already is opened.
    if (!findListed() && !(await this.save(list => (list.some(isSame) ? list : [...list, entry])))) return;
    this.isAdded = true;
    this.entry.set(findListed() ?? entry);
    if (this.atTable()) await this.removeEntries(isSame);
    else if (this.entry()?.company_name) this.vatNumberDraft.drop();
    else if (this.owner.destroyed) this.removeNameless();
  }

  protected async saveEntry() {
    if (!this.isComplete()) return showInvalid(this.host);
    const original = this.entry()!;
    const fields = pick(this.draft(), [...companyFields]);
    const withChanges = (entry: InvoiceData): InvoiceData => ({
      vatNumber: entry.vatNumber,
      ...pickBy(pick(entry, ['migration_customer_id', 'checked']), Boolean),
      ...fields,
    });
    const updateList = (list: InvoiceData[]) => {
      const entry = findEntry(list, original);
      return entry ? list.map(item => (item === entry ? withChanges(item) : item)) : [...list, withChanges(original)];
    };
    if (!this.atTable() && !(await this.save(updateList))) return;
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

  /** Takes a number without a name off the list again when the customer has given up. */
  private removeNameless() {
    const { vatNumber } = this.entry() ?? {};
    const isNameless = (entry: InvoiceData) => entry.vatNumber === vatNumber && !entry.company_name;
    if (this.isAdded && this.state.user()?.invoiceData?.some(isNameless)) void this.removeEntries(isNameless);
  }

  private removeEntries(isRemoved: (entry: InvoiceData) => boolean) {
    return this.record.save(
      ({ invoiceData = [] }) => ({ invoiceData: invoiceData.filter(entry => !isRemoved(entry)) }),
      {
        quiet: true,
      },
    );
  }

  /** The order's own company stays as it is on the list; an order that has yet to get one takes what was just saved. */
  private isForOrder({ vatNumber }: InvoiceData): boolean {
    const chosen = this.state.now(({ selectedInvoice }) => selectedInvoice.selectedInvoice);
    return chosen ? chosen.vatNumber === vatNumber : !this.fromAccountPage() && !this.owner.destroyed;
  }
}
