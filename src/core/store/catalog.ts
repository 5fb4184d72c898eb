import { isEqual } from 'es-toolkit';
import type {
  Category,
  CustomerPricelistEntry,
  FavoriteProduct,
  HyperCategory,
  PreviousOrder,
} from '../records/catalog';
import type { CartProduct, Product } from '../records/product';
import { isSameCompany } from '../same-company';
import { ClearUser } from './auth';
import { nil, removeFirst, slice } from './slice';

const catalog = slice({
  /** Displayed categories with their products. External code may change their products and promotions. */
  catalog: nil<Category[]>(),
  /** Displayed categories with their products, without changes by external code. */
  allCategories: nil<Category[]>(),
  /** Individual prices of the customer; an empty list if there are none. */
  customerPricelist: nil<CustomerPricelistEntry[]>(),
  /** All categories that the server returned, without their products. Some of the categories aren't displayed. */
  catalogUnfiltered: nil<Category[]>(),
  allCategoriesMarketCardsDesign: nil<boolean>(),
  /** True once the popup to choose a hyper category was shown or skipped. */
  hyperCategoriesSelectionModalOpened: nil<boolean>(),
});
export const catalogReducer = catalog.reducer;
export const SetCatalog = catalog.set('[CATALOG] Set Catalog', 'catalog');
export const CatalogSetAllCategories = catalog.set('[CATALOG] Set All Categories', 'allCategories');
export const SetCatalogUnfiltered = catalog.set('[CATALOG] Set Catalog Unfiltered', 'catalogUnfiltered');
export const SetCustomerPricelist = catalog.set('[CATALOG] Set Customer Pricelist', 'customerPricelist');
export const SetAllCategoriesMarketCardsDesign = catalog.set(
  '[CATALOG] Set All Categories Market Cards Design',
  'allCategoriesMarketCardsDesign',
);
export const SetHyperCategoriesSelectionModalOpened = catalog.set(
  '[CATALOG] Set Hyper Categories Selection Modal Opened',
  'hyperCategoriesSelectionModalOpened',
);
export const ClearCatalog = catalog.clear('[CATALOG] Clear Catalog', 'catalog', 'allCategories', 'catalogUnfiltered');
catalog.resetOn(ClearUser, 'customerPricelist');

const hyperCategories = slice({
  allCategories: nil<Category[]>(),
  hyperCategories: nil<HyperCategory[]>(),
  currentHyperCategory: nil<string>(),
});
export const hyperCategoriesReducer = hyperCategories.reducer;
export const SetHyperCategories = hyperCategories.set('[HYPER CATEGORIES]  Set Hyper Categories', 'hyperCategories');
export const ClearHyperCategories = hyperCategories.clear(
  '[HYPER CATEGORIES]  Clear Hyper Categories',
  'hyperCategories',
);
export const HyperCategoriesSetAllCategories = hyperCategories.set(
  '[HYPER CATEGORIES]  Set All Categories',
  'allCategories',
);
export const ClearAllCategories = hyperCategories.clear('[HYPER CATEGORIES]  Clear All Categories', 'allCategories');
export const SetCurrentHyperCategory = hyperCategories.set(
  '[HYPER CATEGORIES]  Set Current Hyper Category',
  'currentHyperCategory',
);

const verticalCategory = slice({
  /** Category selected in the menu. The list scrolls to it. */
  selectedCategoryId: nil<string>(),
  /** Category reached by scrolling. The menu highlights it. */
  selectedScrollCategoryId: nil<string>(),
});
export const verticalCategoryReducer = verticalCategory.reducer;
export const SetSelectedCategory = verticalCategory.set(
  '[CATEGORIES SELECTION] Set Selected Category',
  'selectedCategoryId',
);
export const SetScrollSelectedCategory = verticalCategory.set(
  '[CATEGORIES SELECTION] Set Scroll Selected Category',
  'selectedScrollCategoryId',
);

/**
 * Compares store, product and owner. The owner is the company in `migration_customer_id` or, if there is none, the
 * customer.
 */
const matchesFavorite = (a: FavoriteProduct) => (b: FavoriteProduct) =>
  a.store_id === b.store_id &&
  a.product_id === b.product_id &&
  (a.migration_customer_id
    ? isSameCompany(a.migration_customer_id, b.migration_customer_id)
    : a.customer_id === b.customer_id);

interface FavoriteChange {
  favoriteProduct: FavoriteProduct;
  /** Ignored by the reducers, which read the field of the same name in `favoriteProduct`. */
  migration_customer_id?: string | null;
}

const favoriteProducts = slice({ favoriteProducts: nil<FavoriteProduct[]>() });
export const favoriteProductsReducer = favoriteProducts.reducer;
export const SetFavoriteProducts = favoriteProducts.set(
  '[FAVORITE PRODUCTS] Set Favorite Products',
  'favoriteProducts',
);
export const AddFavoriteProduct = favoriteProducts.on<FavoriteChange>(
  '[FAVORITE PRODUCTS] ADD Favorite Product',
  (state, { favoriteProduct }) => {
    const list = state.favoriteProducts ?? [];
    if (list.some(matchesFavorite(favoriteProduct))) return state;
    return { favoriteProducts: [...list, favoriteProduct] };
  },
);
export const DeleteFavoriteProduct = favoriteProducts.on<FavoriteChange>(
  '[FAVORITE PRODUCTS] Delete Favorite Product',
  (state, { favoriteProduct }) => ({
    favoriteProducts: state.favoriteProducts && removeFirst(state.favoriteProducts, matchesFavorite(favoriteProduct)),
  }),
);
favoriteProducts.resetOn(ClearUser);

const previousOrders = slice({
  previousOrders: nil<PreviousOrder[]>(),
  /** Lines of the order that the customer is repeating. */
  previousOrderCart: nil<CartProduct[]>(),
  /** True if a new preorder date requires fetching the previous orders again. */
  onPreorderChangeFetchAgain: nil<boolean>(),
});
export const previousOrdersReducer = previousOrders.reducer;
export const SetPreviousOrders = previousOrders.set('[PREVIOUS ORDERS] Set Previous Orders', 'previousOrders');
export const ClearPreviousOrders = previousOrders.clear('[PREVIOUS ORDERS] Clear PreviouSOrders', 'previousOrders');
export const SetOnPreorderChangeFetchAgain = previousOrders.set(
  '[PREVIOUS ORDERS] Set On Preorder Change Fetch again',
  'onPreorderChangeFetchAgain',
);
export const SetPreviousOrderCart = previousOrders.set(
  '[PREVIOUS ORDERS] Set Previous Order Cart',
  'previousOrderCart',
);
export const AddUpdatePreviousOrderCartItem = previousOrders.upsert(
  '[PREVIOUS ORDERS] Add Update Previous Order Cart Item',
  'previousOrderCart',
  'cart_id',
);
previousOrders.resetOn(ClearUser);

const recommendedProducts = slice({
  /** Products that the server recommends when it calculates the price of the cart. False until then. */
  recommended_products: false as Product[] | false,
});
export const recommendedProductsReducer = recommendedProducts.reducer;
export const SetRecommendedProducts = recommendedProducts.set(
  '[RECOMMENDED PRODUCTS] Set Recommended Products',
  'recommended_products',
);

// The app doesn't dispatch these actions. They are for external code that uses the state.
export const UpdateCategoriesPromotions = catalog.on<Category[]>(
  '[CATALOG] Update Categories Promotions',
  (state, updates) => {
    const categories = state.catalog?.map(category => {
      const promotions = updates.find(({ category_id }) => category_id === category.category_id)?.promotions;
      return promotions && !isEqual(promotions, category.promotions) ? { ...category, promotions } : category;
    });
    return { ...state, catalog: categories ?? null };
  },
);
export const SetCategoryProducts = catalog.on<{ category_id: string; products: Product[] }>(
  '[CATALOG] Set Category Products',
  (state, { category_id, products }) => ({
    ...state,
    catalog:
      state.catalog?.map(category => (category.category_id === category_id ? { ...category, products } : category)) ??
      null,
  }),
);
export const ClearFavoriteProducts = favoriteProducts.clear(
  '[FAVORITE PRODUCTS] Clear Favorite Products',
  'favoriteProducts',
);
export const ClearPreviousOrderCart = previousOrders.clear(
  '[PREVIOUS ORDERS] Clear Previous Order Cart',
  'previousOrderCart',
);
