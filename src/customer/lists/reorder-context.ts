import type { PreviousOrdersRequest } from '../../core/data/requests';
import type { AppState } from '../../core/store/root';
import { selectCurrentStore, selectGroup, selectLanguage } from '../../core/store/selectors';

/**
 * Returns order type, preorder time, company and language, which determine prices and availability of previous orders.
 */
export function selectReorderContext(state: AppState): Omit<PreviousOrdersRequest, 'store_id'> {
  const { orderPickup, dineIn, selectedDineInTable, selectedPreorderDate } = state.deliveryMethodAddress;
  const { date, hour } = selectedPreorderDate ?? {};
  return {
    selectedLanguage: selectLanguage(state),
    languages: selectGroup(state)?.languages,
    pickup: orderPickup,
    dinein: dineIn,
    dinein_table_id: selectedDineInTable?.table_id ?? null,
    preorder: date && hour ? { preorder: true, preorder_day: date, preorder_time: hour } : null,
    vatBasedCustomerProductsActive: selectCurrentStore(state)?.vatBasedCustomerProductsActive,
    migration_customer_id: state.auth.migration_customer_id,
  };
}
