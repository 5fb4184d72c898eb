import type { OrderKey } from '../data/requests';
import { euro } from '../euro';
import { orderTypeOf } from '../order-type';
import type { Category } from '../records/catalog';
import type { Customer } from '../records/customer';
import type { OrderType } from '../records/delivery';
import type { GroupApp } from '../records/group';
import type { Order } from '../records/order';
import type { Store } from '../records/store';
import { settings } from '../settings';
import type { AppState } from './root';

export const selectCurrentStore = (state: AppState) =>
  state.stores.stores?.find(store => store.store_id === state.currentStore.currentStoreId);

/**
 * Returns the current store with the settings that apply to its products in this order. Disables `preorderActive` for
 * guests at a table. If the order type earns no points, disables `overridePromoItemsForPointsSystem` and
 * `showPointRulesOnProductItems`, so that products show none.
 */
export function selectStoreForProducts(state: AppState): Store | undefined {
  const store = selectCurrentStore(state);
  if (!store) return undefined;
  const [orderType, pointsSettings] = [selectOrderType(state), store.pointsSystemStoreSettings];
  const platform = selectPlatform(state) === 'browser' ? 'web' : 'apps';
  const earnsNoPoints = pointsSettings?.active && orderType && pointsSettings[orderType]?.[platform]?.disablePointsEarn;
  return {
    ...store,
    ...(state.deliveryMethodAddress.dineIn && { preorderActive: false }),
    ...(earnsNoPoints && {
      overridePromoItemsForPointsSystem: false,
      design_settings: { ...store.design_settings, showPointRulesOnProductItems: false },
    }),
  };
}

/** Returns all stores that take table reservations, whichever store is selected for orders. */
export const selectReservationStores = (state: AppState): Store[] =>
  state.stores.stores?.filter(store => store.reservationQuenvoActive) ?? [];

/** Returns the store whose tables and reservations the customer sees. */
export function selectReservationStore(state: AppState): Store | undefined {
  const [stores, currentStore] = [selectReservationStores(state), selectCurrentStore(state)];
  const selectedStore = stores.find(store => store.store_id === state.reservations.reservationStoreId);
  return selectedStore ?? stores.find(store => store === currentStore) ?? stores[0] ?? currentStore;
}

/**
 * Returns the configuration of the group. Points and invitations of friends are switched off for an account that guests
 * at a table share.
 */
export const selectGroup = ({ groupApp: { groupApp: group }, auth }: AppState): GroupApp | null =>
  group && (auth.user?.only_dinein ? { ...group, pointsSystem: false, affiliateActive: false } : group);

/**
 * Returns true if the customer can invite friends. If the group has enabled only `affiliateProductionMode`, only the
 * customer with the mobile number `affiliateTester` can.
 */
export function selectCanReferFriends(state: AppState): boolean {
  const { affiliateActive, affiliateProductionMode } = selectGroup(state) ?? {};
  const testerMobile = settings().affiliateTester;
  return !!affiliateActive || (!!affiliateProductionMode && !!testerMobile && state.auth.user?.mobile === testerMobile);
}

/** Returns the display language, which is set before the first page shows. */
export const selectLanguage = (state: AppState): string => state.groupApp.selectedLangugage ?? 'el';

/** Returns null until the customer has chosen an order type. */
export const selectOrderType = (state: AppState): OrderType | null => {
  const { orderPickup, dineIn, selectedDineInTable } = state.deliveryMethodAddress;
  return orderTypeOf(orderPickup, dineIn, selectCurrentStore(state), selectedDineInTable);
};

export type Visitor = 'unknown' | 'guest' | 'unidentified' | 'customer';

/**
 * Returns `customer` only if `user` is set. `unidentified` means that there is a token, but the customer's record could
 * not be loaded in time; the app keeps trying.
 */
export const selectVisitor = ({ auth }: AppState): Visitor =>
  auth.user ? 'customer' : visitorByLoginState[auth.loginState ?? 'login_loading'];

/** Returns true once the visitor is known to be a guest, or the customer's record has loaded. */
export const selectIsVisitorKnown = (state: AppState) => ['guest', 'customer'].includes(selectVisitor(state));

const visitorByLoginState = { login_loading: 'unknown', no_login: 'guest', login_completed: 'unidentified' } as const;

/**
 * Returns true if the customer has completed an order before. Signed-in customers count as regular customers until their
 * orders have loaded.
 */
export const selectIsRegular = (state: AppState): boolean =>
  state.auth.customerOrders?.some(({ status }) => status === 'complete') ?? selectVisitor(state) !== 'guest';

export const hidesPrices = (store?: Partial<Store>, user?: Customer | null): boolean =>
  !!(store?.catalogZeroPricesMode || user?.catalogZeroPricesMode) && !user?.skipCatalogZeroPricesMode;

export const selectHidesPrices = (state: AppState): boolean => hidesPrices(selectCurrentStore(state), state.auth.user);

/** Returns true if the store has individual prices for some customers. */
export const hasCustomerPrices = (store?: Partial<Store>): boolean =>
  !!store?.enable_customer_pricelists && !!store.enable_customer_pricelists_quenvo;

export const selectHasCustomerPrices = (state: AppState): boolean => hasCustomerPrices(selectCurrentStore(state));

/** Returns false if the app has to ignore the kiosks in the group's stores. */
export const usesKiosks = (group?: Partial<GroupApp> | null): boolean =>
  !group?.design_settings?.vl_kiosk_app_disable_quenvo;

/** Returns true if the store has a kiosk that the app supports. */
export const hasKiosk = (store?: Store, group?: Partial<GroupApp> | null): boolean =>
  !!store?.vl_kiosk_app_active && usesKiosks(group);

/** Returns true if the current store has a kiosk. Coupons and rewards for kiosks are then listed separately. */
export const selectHasKiosk = (state: AppState): boolean =>
  hasKiosk(selectCurrentStore(state), state.groupApp.groupApp);

/** Returns the total as the server formatted it, or an empty text if the cart is empty or costs nothing. */
export const selectCartTotal = ({ cart, cartPrices }: AppState): string => {
  const total = cartPrices.cartPrices?.grand_total;
  return cart.products?.length && total && Number(total) !== 0 ? euro(total) : '';
};

export const selectIsPriceLoading = ({ disableFinalPrice }: AppState): boolean => disableFinalPrice.disableFinalPrice;

/** Returns `undefined` until the window has been measured. */
export const selectWindowWidth = (state: AppState) => state.windowInfo.windowDimensions?.width || undefined;

/** Returns true for loyalty apps and booking apps: they have tabs of their own, but no side menu and no tab bar. */
export const hasOwnTabs = (group?: GroupApp | null): boolean =>
  !!group?.only_loyalty_app || !!group?.active_reservation_app;

/** Returns whether pages have a tab bar in narrow windows. */
export const selectHasTabBar = ({ groupApp: { groupApp: group } }: AppState): boolean =>
  !!group?.design_settings?.menuFooterTabs && !hasOwnTabs(group);

/** Returns true if a button fits below the page. In narrow windows, the button would cover the tab bar or the page. */
export const selectHasBottomButtonRoom = (state: AppState) => {
  const width = selectWindowWidth(state) ?? 0;
  return selectHasTabBar(state) ? width >= 900 : width > 600;
};

/**
 * Returns the categories of the whole catalog, even while only one hyper category is open. Returns null if there is no
 * catalog.
 */
export const selectAllCategories = ({ hyperCategories, catalog }: AppState): Category[] | null =>
  hyperCategories.allCategories ?? catalog.allCategories;

/** Compares both ids, because each store numbers its own orders. */
export const isSameOrder = (a: Partial<OrderKey>, b: Partial<OrderKey>): boolean =>
  a.order_id === b.order_id && a.store_id === b.store_id;

/** Returns an order of the customer. Open orders are found even if the list of orders has not loaded yet. */
export const selectOrder =
  (key: Partial<OrderKey>) =>
  ({ orders, pendingOrders }: AppState): Order | undefined =>
    [...(orders.ordersArray ?? []), ...pendingOrders.pendingOrders].find(order => isSameOrder(order, key));

/** Returns the platform on which the app runs. The browser of a phone counts as "browser". */
export const selectPlatform = ({ platformInfo }: AppState) => {
  if (platformInfo.androidMobilePlatform) return 'android';
  return platformInfo.iOSMobilePlatform ? 'ios' : 'browser';
};

/** Returns the system of the phone in whose browser the app runs; null in phone apps and on computers. */
export const selectMobileBrowserSystem = (state: AppState) => {
  const { androidPlatform, iOSPlatform } = state.platformInfo;
  if (selectPlatform(state) !== 'browser') return null;
  return androidPlatform ? 'android' : iOSPlatform ? 'ios' : null;
};
