import { pick } from 'es-toolkit';
import type { Category } from '../core/records/catalog';
import type { AppState } from '../core/store/root';
import {
  selectCurrentStore,
  selectGroup,
  selectMethod,
  selectWholeCatalog,
  selectZeroPrices,
} from '../core/store/selectors';
import type { Say } from './options/choices';
import type { ProductContext } from './prepare-product';
import { shownPointsRule } from './prices/points';

/** What the state says that bears on a product. Where no catalog has been shown yet, the fetched menu stands in. */
export function productContext(
  state: AppState,
  say: Say,
  now: Date,
  fetched: readonly Category[] = [],
): ProductContext {
  const { catalog, deliveryMethodAddress: delivery } = state;
  const store = selectCurrentStore(state) ?? { store_id: '' };
  const categories = selectWholeCatalog(state);
  return {
    say,
    now,
    store,
    kind: selectMethod(state),
    pointsRule: shownPointsRule(selectGroup(state), store),
    categories: categories?.length ? categories : fetched,
    catalogUnfiltered: catalog.catalogUnfiltered?.length ? catalog.catalogUnfiltered : fetched,
    menu: fetched,
    customerPricelist: catalog.customerPricelist,
    customerPromotions: state.customerPromotions.customerPromotions,
    zeroPrices: selectZeroPrices(state),
    ...pick(delivery, ['selectedPreorderDate', 'selectedAddress', 'validDeliveryAreas']),
  };
}
