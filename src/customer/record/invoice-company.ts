import { Injectable, inject } from '@angular/core';
import { LocalStorage } from '../../core/data/local-storage';
import type { InvoiceData } from '../../core/records/invoice';
import { isSameCompany } from '../../core/same-company';
import { SetMigrationCustomerID } from '../../core/store/auth';
import { ClearSelectedInvoice, SetSelectedInvoice } from '../../core/store/checkout';
import type { AppState } from '../../core/store/root';
import { selectCurrentStore } from '../../core/store/selectors';
import { injectState } from '../../core/store/state';
import { CustomerRecord, type SaveOptions } from './customer-record';
import { findEntry } from './invoice-entries';

/**
 * Selects the company for the invoice. At stores with prices by company, one of the customer's companies is always
 * selected.
 */
@Injectable({ providedIn: 'root' })
export class InvoiceCompany {
  private readonly state = injectState();
  private readonly localStorage = inject(LocalStorage);
  private readonly record = inject(CustomerRecord);

  startListening() {
    this.state.watch(selectStoreCompanies).subscribe(companies => companies && this.restore(companies));
    // The invoice is cleared after each order, but the company applies to the next order, too.
    this.state.each(ClearSelectedInvoice).subscribe(() => {
      const companies = this.state.now(selectStoreCompanies);
      if (companies?.length) this.restore(companies);
    });
  }

  /** Selects a company. At stores with prices by company, it is also saved in localStorage. */
  choose(company: InvoiceData) {
    this.state.dispatch(new SetSelectedInvoice({ ...company, enabled: true }));
    if (!this.state.currentStore()?.vatBasedCustomerProductsActive) return;
    const { migration_customer_id = null } = company;
    if (migration_customer_id) this.localStorage.write('migration_customer_id', migration_customer_id);
    this.state.dispatch(new SetMigrationCustomerID(migration_customer_id));
  }

  /** Removes a company from the customer's record and from the current order. Resolves with true if it was removed. */
  async remove(company: InvoiceData, options?: SaveOptions): Promise<boolean> {
    const { vatNumber } = company;
    const isRemoved = await this.record.save(({ invoiceData = [] }) => {
      const entry = findEntry(invoiceData, company);
      return { invoiceData: invoiceData.filter(other => other !== entry) };
    }, options);
    const isListed = this.state.user()?.invoiceData?.some(other => other.vatNumber === vatNumber);
    const currentInvoice = this.state.now(({ selectedInvoice }) => selectedInvoice.selectedInvoice);
    if (isRemoved && !isListed && currentInvoice?.vatNumber === vatNumber)
      this.state.dispatch(new ClearSelectedInvoice());
    return isRemoved;
  }

  /** Selects the company of the last visit, otherwise the first one. */
  private restore(companies: InvoiceData[]) {
    const savedId = this.localStorage.read('migration_customer_id');
    const company =
      companies.find(({ migration_customer_id }) => isSameCompany(migration_customer_id, savedId)) ?? companies[0];
    if (company) this.choose({ ...company, selected: true });
    else if (savedId || this.state.now(state => state.auth.migration_customer_id)) {
      this.localStorage.remove('migration_customer_id');
      this.state.dispatch(new SetMigrationCustomerID(null), new SetSelectedInvoice(null));
    }
  }
}

/**
 * Returns the customer's companies that have a customer number at the store. Empty if the store has no prices by
 * company; `null` until store and customer are known.
 */
function selectStoreCompanies(state: AppState): InvoiceData[] | null {
  const store = selectCurrentStore(state);
  if (!state.auth.user || !store) return null;
  const companies = (store.vatBasedCustomerProductsActive && state.auth.user.invoiceData) || [];
  return companies.filter(company => company.migration_customer_id);
}
