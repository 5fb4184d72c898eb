import type { CustomerPricelistEntry } from '../core/records/catalog';
import type { Customer } from '../core/records/customer';
import type { GroupApp } from '../core/records/group';
import type { Store } from '../core/records/store';
import { settings } from '../core/settings';
import type { AppState } from '../core/store/root';
import { selectCurrentStore, selectHasCustomerPrices, selectHidesPrices, selectVisitor } from '../core/store/selectors';

/** What decides how a catalog is loaded. */
export interface AccessConditions {
  signedIn: boolean;
  /** The store keeps prices for single customers. */
  ownPrices: boolean;
  /** Customers order as one of their companies. */
  byCompany: boolean;
  /** The store shows each customer their favourites alone. */
  onlyFavourites: boolean;
}

/** What has to be known first. */
type Need = 'company' | 'prices' | 'favourites';

/** The first row whose conditions hold decides. */
const needsByCondition: [conditions: (keyof AccessConditions)[], needs: Need[]][] = [
  [
    ['ownPrices', 'signedIn', 'byCompany'],
    ['company', 'prices'],
  ],
  [['ownPrices', 'signedIn'], ['prices']],
  [['byCompany', 'onlyFavourites'], ['company']],
  [[], []],
];

export function needsOf(conditions: AccessConditions): Need[] {
  const [, needs] = needsByCondition.find(([required]) => required.every(condition => conditions[condition]))!;
  return conditions.onlyFavourites ? [...needs, 'favourites'] : needs;
}

/** Who looks at a store's catalog, as far as it changes what they see. */
export interface CatalogAccess {
  store: Store;
  group: GroupApp | null;
  /** Null for everybody's prices. */
  customerPricelist: CustomerPricelistEntry[] | null;
  zeroPrices: boolean;
  developer: boolean;
  iosApp: boolean;
  /** Set where the favourites are all that shows. */
  favouritesOf: { migration_customer_id: string | null } | null;
}

/** Why there is nothing for a visitor to see. */
export type AccessProblem = 'guest' | 'no-company';

const hasCompany = (user: Customer | null) => user?.invoiceData?.some(company => company.migration_customer_id);

/** Null while something is still on its way. */
export function catalogAccessOf(state: AppState): CatalogAccess | AccessProblem | null {
  const { user, migration_customer_id } = state.auth;
  const visitor = selectVisitor(state);
  const store = selectCurrentStore(state);
  if (!store || visitor === 'unknown') return null;

  const onlyFavourites = !!store.showOnlyFavoritesCatalog;
  if (onlyFavourites && visitor === 'guest') return 'guest';
  const needs = needsOf({
    signedIn: visitor === 'customer',
    ownPrices: selectHasCustomerPrices(state),
    byCompany: !!store.vatBasedCustomerProductsActive,
    onlyFavourites,
  });

  if (needs.includes('company') && !migration_customer_id) {
    // One with a code is chosen right after the sign-in; later the customer may choose one without.
    const selectedInvoice = state.selectedInvoice.selectedInvoice;
    if (!selectedInvoice && hasCompany(user)) return null;
    if (onlyFavourites) return 'no-company';
  }
  const group = state.groupApp.groupApp;
  const isBookingApp = group?.active_reservation_app;
  // Companies alone book where a company's products are its own.
  if (isBookingApp && store.vatBasedCustomerProductsActive && user && !hasCompany(user)) return 'no-company';
  const prices = state.catalog.customerPricelist;
  if (needs.includes('prices') && !prices) return null;
  return {
    store,
    // Services show no points, whatever they earn.
    group: isBookingApp ? null : group,
    customerPricelist: needs.includes('prices') ? prices : null,
    zeroPrices: !isBookingApp && selectHidesPrices(state),
    developer: !isBookingApp && !!user?.mobile && settings().developerMobiles.includes(user.mobile),
    iosApp: state.platformInfo.iOSMobilePlatform,
    favouritesOf: needs.includes('favourites') ? { migration_customer_id } : null,
  };
}
