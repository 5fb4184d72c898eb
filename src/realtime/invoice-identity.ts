import { Injectable, inject } from '@angular/core';
import { DeviceStore } from '../core/data/device-store';
import type { InvoiceData } from '../core/records/invoice';
import { isSameCompany } from '../core/same-company';
import { SetMigrationCustomerID } from '../core/store/auth';
import { SetSelectedInvoice } from '../core/store/checkout';
import { selectCurrentStore } from '../core/store/selectors';
import { injectState } from '../core/store/state';

/** At stores whose products and prices follow the invoice data, the customer acts as one of their companies. */
@Injectable({ providedIn: 'root' })
export class InvoiceIdentity {
  private readonly state = injectState();
  private readonly device = inject(DeviceStore);

  follow() {
    this.state
      .watch(state => {
        const store = selectCurrentStore(state);
        if (!state.auth.user || !store) return null;
        const companies = store.vatBasedCustomerProductsActive ? state.auth.user.invoiceData : [];
        return companies?.filter(company => company.migration_customer_id) ?? [];
      })
      .subscribe(companies => companies && this.choose(companies));
  }

  /** The company of the last visit, else the first. */
  private choose(companies: InvoiceData[]) {
    const saved = this.device.read('migration_customer_id');
    const company =
      companies.find(({ migration_customer_id }) => isSameCompany(migration_customer_id, saved)) ?? companies[0];
    if (company?.migration_customer_id) {
      this.device.write('migration_customer_id', company.migration_customer_id);
      this.state.dispatch(
        new SetMigrationCustomerID(company.migration_customer_id),
        new SetSelectedInvoice({ ...company, selected: true }),
      );
    } else if (saved || this.state.now(state => state.auth.migration_customer_id)) {
      this.device.remove('migration_customer_id');
      this.state.dispatch(new SetMigrationCustomerID(null), new SetSelectedInvoice(null));
    }
  }
}
