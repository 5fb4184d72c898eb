import type { Category } from '../../core/records/catalog';
import type { Product } from '../../core/records/product';
import type { AppState } from '../../core/store/root';
import { selectGroup, selectHidesPrices, selectStoreForProducts } from '../../core/store/selectors';
import { shapeCatalog } from '../../products/shape-catalog';

/** Returns the properties of store and customer that affect how products are shown. */
export const selectAudience = (state: AppState) => ({
  store: selectStoreForProducts(state) ?? { store_id: '' },
  group: selectGroup(state),
  customerPricelist: state.catalog.customerPricelist,
  zeroPrices: selectHidesPrices(state),
});

/** Returns the recommended products with their current data from the menu, by category. */
export const recommendedSections = (
  catalog: Category[],
  recommendedProducts: Product[],
  audience: ReturnType<typeof selectAudience>,
): Category[] =>
  shapeCatalog({ success: true, catalog }, { ...audience, onlyFavorites: recommendedProducts })
    .categories.map(category => ({
      ...category,
      products: category.products?.filter(({ product_id }) =>
        recommendedProducts.some(
          other => other.product_id === product_id && other.category_id === category.category_id,
        ),
      ),
    }))
    .filter(({ products }) => products?.length);
