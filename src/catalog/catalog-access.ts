import type { CustomerPricelistEntry } from '../core/records/catalog';
import type { Customer } from '../core/records/customer';
import type { GroupApp } from '../core/records/group';
import type { Store } from '../core/records/store';
import { settings } from '../core/settings';
import type { AppState } from '../core/store/root';
import {
  selectGroup,
  selectHasCustomerPrices,
  selectHidesPrices,
  selectStoreForProducts,
  selectVisitor,
} from '../core/store/selectors';

/** Conditions that decide what has to load before the catalog. */
export interface AccessConditions {
  isSignedIn: boolean;
  /** True if the store has price lists for individual customers. */
  hasCustomerPrices: boolean;
  ordersForCompany: boolean;
  showsOnlyFavourites: boolean;
}

/** Data that has to be loaded before the catalog shows. */
type RequiredData = 'company' | 'prices' | 'favourites';

/** Data to load under each combination of conditions. The first row whose conditions are all met applies. */
const requiredDataByCondition: [conditions: (keyof AccessConditions)[], data: RequiredData[]][] = [
  [
    ['hasCustomerPrices', 'isSignedIn', 'ordersForCompany'],
    ['company', 'prices'],
  ],
  [['hasCustomerPrices', 'isSignedIn'], ['prices']],
  [['ordersForCompany', 'showsOnlyFavourites'], ['company']],
  [[], []],
];

export function requiredDataFor(conditions: AccessConditions): RequiredData[] {
  const [, data] = requiredDataByCondition.find(([required]) => required.every(condition => conditions[condition]))!;
  return conditions.showsOnlyFavourites ? [...data, 'favourites'] : data;
}

/** Properties of the store and the customer that decide what the catalog shows. */
export interface CatalogAccess {
  store: Store;
  group: GroupApp | null;
  /** Null if the common prices apply. */
  customerPricelist: CustomerPricelistEntry[] | null;
  zeroPrices: boolean;
  developer: boolean;
  iosApp: boolean;
  /** Null unless the catalog shows only favourites. `migration_customer_id` is null if no company is selected. */
  favouritesOf: { migration_customer_id: string | null } | null;
}

/** Reason why the visitor can't see the catalog. */
export type AccessProblem = 'guest' | 'no-company';

const hasCompany = (user: Customer | null) => user?.invoiceData?.some(company => company.migration_customer_id);

/** Returns the store and customer for the catalog, the reason why it can't be shown, or null while data is loading. */
export function catalogAccessOf(state: AppState): CatalogAccess | AccessProblem | null {
  const { user, migration_customer_id } = state.auth;
  const visitor = selectVisitor(state);
  const store = selectStoreForProducts(state);
  if (!store || visitor === 'unknown') return null;

  const showsOnlyFavourites = !!store.showOnlyFavoritesCatalog;
  if (showsOnlyFavourites && visitor === 'guest') return 'guest';
  const requiredData = requiredDataFor({
    isSignedIn: visitor === 'customer',
    hasCustomerPrices: selectHasCustomerPrices(state),
    ordersForCompany: !!store.vatBasedCustomerProductsActive,
    showsOnlyFavourites,
  });

  if (requiredData.includes('company') && !migration_customer_id) {
    const selectedCompany = state.selectedInvoice.selectedInvoice;
    // The catalog waits, because the app is about to select a company with a `migration_customer_id`.
    if (!selectedCompany && hasCompany(user)) return null;
    // The customer has no company with a `migration_customer_id`, or has selected a company without one.
    if (showsOnlyFavourites) return 'no-company';
  }
  const group = selectGroup(state);
  const isBookingApp = group?.active_reservation_app;
  // Stores with `vatBasedCustomerProductsActive` take bookings from companies only.
  if (isBookingApp && store.vatBasedCustomerProductsActive && user && !hasCompany(user)) return 'no-company';
  const prices = state.catalog.customerPricelist;
  if (requiredData.includes('prices') && !prices) return null;
  return {
    store,
    // Booking apps show no points for services. The catalog hides the points if `group` is `null`.
    group: isBookingApp ? null : group,
    customerPricelist: requiredData.includes('prices') ? prices : null,
    zeroPrices: !isBookingApp && selectHidesPrices(state),
    developer: !isBookingApp && !!user?.mobile && settings().developerMobiles.includes(user.mobile),
    iosApp: state.platformInfo.iOSMobilePlatform,
    favouritesOf: requiredData.includes('favourites') ? { migration_customer_id } : null,
  };
}
