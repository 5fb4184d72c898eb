import { pick } from 'es-toolkit';
import type { Category } from '../core/records/catalog';
import type { Customer } from '../core/records/customer';
import type { Store } from '../core/records/store';
import type { AppState } from '../core/store/root';
import { selectCurrentStore, selectMethod } from '../core/store/selectors';
import type { Say } from './options/choices';
import { shownPointsRule } from './prices/points';
import type { ProductContext } from './prepare-product';

/** What the state says that bears on a product. Where no catalog has been shown yet, `fetched` stands in. */
export function productContext(
  state: AppState,
  say: Say,
  now: Date,
  fetched: readonly Category[] = [],
): ProductContext {
  const { catalog, hyperCategories, deliveryMethodAddress: delivery, groupApp, auth } = state;
  const store = selectCurrentStore(state) ?? { store_id: '' };
  const { allCategories } = hyperCategories.hyperCategories?.length ? hyperCategories : catalog;
  return {
    say,
    now,
    store,
    kind: selectMethod(state),
    pointsRule: shownPointsRule(groupApp.groupApp, store),
    categories: allCategories?.length ? allCategories : fetched,
    catalogUnfiltered: catalog.catalogUnfiltered?.length ? catalog.catalogUnfiltered : fetched,
    customerPricelist: catalog.customerPricelist,
    customerPromotions: state.customerPromotions.customerPromotions,
    zeroPrices: showsNoPrices(store, auth.user),
    ...pick(delivery, ['selectedPreorderDate', 'selectedAddress', 'validDeliveryAreas']),
  };
}

/** Some stores and customers order without prices, unless the customer is exempt. */
export const showsNoPrices = (store: Partial<Store>, user: Customer | null): boolean =>
  !!(store.catalogZeroPricesMode || user?.catalogZeroPricesMode) && !user?.skipCatalogZeroPricesMode;
