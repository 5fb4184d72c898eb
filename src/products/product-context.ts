import { pick } from 'es-toolkit';
import type { Category } from '../core/records/catalog';
import type { AppState } from '../core/store/root';
import { selectCurrentStore, selectGroup, selectMethod, selectZeroPrices } from '../core/store/selectors';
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
  const { catalog, hyperCategories, deliveryMethodAddress: delivery } = state;
  const store = selectCurrentStore(state) ?? { store_id: '' };
  const { allCategories } = hyperCategories.hyperCategories?.length ? hyperCategories : catalog;
  return {
    say,
    now,
    store,
    kind: selectMethod(state),
    pointsRule: shownPointsRule(selectGroup(state), store),
    categories: allCategories?.length ? allCategories : fetched,
    catalogUnfiltered: catalog.catalogUnfiltered?.length ? catalog.catalogUnfiltered : fetched,
    customerPricelist: catalog.customerPricelist,
    customerPromotions: state.customerPromotions.customerPromotions,
    zeroPrices: selectZeroPrices(state),
    ...pick(delivery, ['selectedPreorderDate', 'selectedAddress', 'validDeliveryAreas']),
  };
}
