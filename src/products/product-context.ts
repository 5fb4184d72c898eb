import { pick } from 'es-toolkit';
import type { Category } from '../core/records/catalog';
import type { AppState } from '../core/store/root';
import {
  selectGroup,
  selectOrderType,
  selectAllCategories,
  selectHidesPrices,
  selectStoreForProducts,
} from '../core/store/selectors';
import type { Translate } from './options/choices';
import type { ProductContext } from './prepare-product';
import { shownPointsRule } from './prices/points';

/**
 * Collects the data that a product's details depend on. `menu` replaces the catalog's categories if no catalog is
 * loaded.
 */
export function productContext(
  state: AppState,
  translate: Translate,
  now: Date,
  menu: readonly Category[] = [],
): ProductContext {
  const { catalog, deliveryMethodAddress: delivery } = state;
  const store = selectStoreForProducts(state) ?? { store_id: '' };
  const categories = selectAllCategories(state);
  return {
    translate,
    now,
    store,
    orderType: selectOrderType(state),
    pointsRule: shownPointsRule(selectGroup(state), store),
    categories: categories?.length ? categories : menu,
    menu,
    customerPricelist: catalog.customerPricelist,
    customerPromotions: state.customerPromotions.customerPromotions,
    zeroPrices: selectHidesPrices(state),
    ...pick(delivery, ['selectedPreorderDate', 'selectedAddress', 'validDeliveryAreas']),
  };
}
