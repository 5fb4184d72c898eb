import { computed } from '@angular/core';
import { injectState } from '../../core/store/state';

/** The customer's companies, and whether they may change the list. */
export function injectCompanyList() {
  const { user, currentStore } = injectState();
  const entries = computed(() => user()?.invoiceData ?? []);
  /** The store keeps the list, since its products and prices follow it. */
  const byCompany = computed(() => !!currentStore()?.vatBasedCustomerProductsActive);
  const extendable = computed(() => !byCompany() && !(currentStore()?.enable_unique_invoice && entries().length));
  return { entries, byCompany, extendable };
}
