import { ChangeDetectionStrategy, Component, computed, inject, linkedSignal } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import { filter } from 'rxjs';
import { ClearSelectedInvoice, SetInvoiceRequiredOpenModal } from '../../core/store/checkout';
import { registerCheckoutValidator } from '../../core/store/checkout-validators';
import { selectCurrentStore } from '../../core/store/selectors';
import { injectState } from '../../core/store/state';
import { InvoiceCompany } from '../../customer/record/invoice-company';
import { isCompleteCompany } from '../../customer/record/invoice-entries';
import { LoginPopupsService } from '../../customer/sign-in/login-popups';
import { invoiceFormPopup, invoiceListPopup } from '../../ordering/popups';
import { injectDialogs } from '../../ui/dialogs';
import { IconComponent } from '../../ui/icon';

const keyPrefix = 'cart.cart-components';

/** Lets the customer request an invoice for one of their companies. */
@Component({
  selector: 'app-invoice',
  imports: [IconComponent, TranslatePipe],
  changeDetection: ChangeDetectionStrategy.OnPush,
  host: { id: 'invoice-cart' },
  template: `
    @if (isVisible()) {
      @if (state.currentStore()?.hidePaymentGateways) {
        <h3>{{ keyPrefix + '.payment-methods.invoice-info' | translate }}</h3>
      }
      @if (!selectedCompany() || !state.currentStore()?.hide_invoice_checkbox) {
        <label [class.invalid]="state.user() && problem()">
          {{ keyPrefix + '.customer-info.get-company-invoice' | translate }}
          <!-- Keeps the browser from changing the checkbox, because the state decides whether it is checked. -->
          <input
            type="checkbox"
            [checked]="!!selectedCompany()"
            [disabled]="loginRequired() || (selectedCompany() && isMandatory())"
            (click)="$event.preventDefault(); toggle()"
          />
        </label>
      }
      @if (selectedCompany(); as company) {
        <button type="button" (click)="chooseCompany()">
          <span>
            <b>{{ company.vatNumber }}</b>
            {{ company.company_name }}
          </span>
          <app-icon src="assets/icons/edit.svg" [label]="keyPrefix + '.invoice.edit' | translate" />
        </button>
      }
      @if (loginRequired()) {
        <p role="status">
          {{ keyPrefix + '.payment-methods.in-order-to-be-able-to-add-invoice-you-must-login' | translate }}
        </p>
      }
    }
  `,
  styles: `
    :host {
      display: block;
    }

    label,
    button {
      display: flex;
      gap: var(--space-3);
      align-items: center;
      justify-content: space-between;
      width: 100%;
      min-height: 48px;
      padding: 0;
      border: 0;
      background: none;
      text-align: start;
      cursor: pointer;
    }

    app-icon {
      flex: none;
      color: var(--accent-text);
      font-size: 22px;
    }

    p,
    .invalid {
      color: var(--ion-color-danger);
    }

    p {
      text-align: center;
    }
  `,
})
export class InvoiceComponent {
  protected readonly state = injectState();
  private readonly dialogs = injectDialogs();
  private readonly invoiceCompany = inject(InvoiceCompany);
  private readonly loginPopups = inject(LoginPopupsService);
  protected readonly keyPrefix = keyPrefix;

  protected readonly selectedCompany = this.state.select(({ selectedInvoice }) => selectedInvoice.selectedInvoice);
  private readonly hasCompanyProducts = computed(() => !!this.state.currentStore()?.vatBasedCustomerProductsActive);
  /**
   * The customer's companies. Those of a table's shared account may belong to an earlier guest, so they are left out
   * unless the store's products depend on the company.
   */
  private readonly companies = computed(() => {
    const { only_dinein, invoiceData = [] } = this.state.user() ?? {};
    return only_dinein && !this.hasCompanyProducts() ? [] : invoiceData;
  });
  /** True if the customer can't deselect the company, because products or addresses depend on it. */
  protected readonly isMandatory = computed(
    () => this.hasCompanyProducts() || !!this.state.group()?.vatBasedCustomerAddressesActive,
  );
  protected readonly isVisible = computed(
    () => !!this.state.currentStore()?.customerInvoice && (!this.hasCompanyProducts() || !!this.companies().length),
  );
  /** True after a guest has tried to select a company. The section then says that a login is required. */
  protected readonly loginRequired = linkedSignal({ source: this.state.user, computation: () => false });

  protected readonly problem = computed(() => {
    if (this.selectedCompany()?.vatNumber) return undefined;
    if (this.state.currentStore()?.customerInvoiceRequired) return 'invoice-is-required';
    return this.selectedCompany() ? 'please-select-a-valid-invoice' : undefined;
  });

  constructor() {
    // Registers the validator even if the section is hidden, because the store may still require an invoice.
    registerCheckoutValidator('invoice', () => {
      const problem = this.problem();
      return {
        errorMessages: problem ? [`${keyPrefix}.invoice.${problem}`] : [],
        isRequired: problem === 'invoice-is-required',
      };
    });
    this.state
      .each(SetInvoiceRequiredOpenModal)
      .pipe(filter(Boolean))
      .subscribe(() => {
        this.state.dispatch(new SetInvoiceRequiredOpenModal(false));
        this.chooseCompany();
      });
    this.state
      .watch(state => [state.auth.user?.customer_id, selectCurrentStore(state)?.store_id])
      .subscribe(() => this.preselect());
  }

  protected toggle() {
    if (this.selectedCompany()) return this.state.dispatch(new ClearSelectedInvoice());
    this.withLogin(() => {
      const [company, ...others] = this.companies();
      if (company && !others.length && isCompleteCompany(company)) this.invoiceCompany.choose(company);
      else this.chooseCompany();
    });
  }

  protected chooseCompany() {
    this.withLogin(() => {
      if (this.companies().length) void this.dialogs.open(invoiceListPopup);
      else void this.dialogs.open(invoiceFormPopup, { invoiceForEdit: this.selectedCompany() ?? undefined });
    });
  }

  /**
   * Runs `action` for signed-in customers. Waits for the login state if it is still unknown. Guests see that they must
   * log in.
   */
  private withLogin(action: () => void) {
    if (this.state.visitor() === 'guest') this.loginRequired.set(true);
    else this.loginPopups.requireLogin(action);
  }

  /** Selects the customer's only company if the store requires an invoice. */
  private preselect() {
    const [company, ...others] = this.companies();
    const isRequired = this.state.currentStore()?.customerInvoiceRequired;
    if (isRequired && company && !others.length && !this.selectedCompany()) this.invoiceCompany.choose(company);
  }
}
