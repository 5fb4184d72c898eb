import { computed } from '@angular/core';
import { injectState } from '../../core/store/state';

/** Returns the customer's companies, and whether the customer may add one. */
export function injectCompanyList() {
  const { user, currentStore } = injectState();
  const entries = computed(() => user()?.invoiceData ?? []);
  /** True if only the store can change the customer's companies, because products and prices depend on them. */
  const isManagedByStore = computed(() => !!currentStore()?.vatBasedCustomerProductsActive);
  const canAddCompany = computed(
    () => !isManagedByStore() && !(currentStore()?.enable_unique_invoice && entries().length),
  );
  return { entries, isManagedByStore, canAddCompany };
}
