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

/** Where tables can be reserved, whatever store the customer orders from. */
export const selectReservationStores = (state: AppState): Store[] =>
  state.stores.stores?.filter(store => store.reservationQuenvoActive) ?? [];

/** Of which store the customer looks at tables and reservations. */
export function selectReservationStore(state: AppState): Store | undefined {
  const [stores, currentStore] = [selectReservationStores(state), selectCurrentStore(state)];
  const selectedStore = stores.find(store => store.store_id === state.reservations.reservationStoreId);
  return selectedStore ?? stores.find(store => store === currentStore) ?? stores[0] ?? currentStore;
}

/** The group as this customer meets it: an account that everybody at a table shares earns no points, invites nobody. */
export const selectGroup = ({ groupApp: { groupApp: group }, auth }: AppState): GroupApp | null =>
  group && (auth.user?.only_dinein ? { ...group, pointsSystem: false, affiliateActive: false } : group);

/** Customers bring their friends; before that is opened to all, one tester does. */
export function selectCanReferFriends(state: AppState): boolean {
  const { affiliateActive, affiliateProductionMode } = selectGroup(state) ?? {};
  const tester = settings().affiliateTester;
  return !!affiliateActive || (!!affiliateProductionMode && !!tester && state.auth.user?.mobile === tester);
}

/** In what language the app speaks; the start asks the device and the group before anything shows. */
export const selectLanguage = (state: AppState): string => state.groupApp.selectedLangugage ?? 'el';

/** How the order is to be received; null until the customer has chosen. */
export const selectOrderType = (state: AppState): OrderType | null => {
  const { orderPickup, dineIn, selectedDineInTable } = state.deliveryMethodAddress;
  return orderTypeOf(orderPickup, dineIn, selectCurrentStore(state), selectedDineInTable);
};

export type Visitor = 'unknown' | 'guest' | 'no-record' | 'customer';

/**
 * Who is there. With `customer` there is a `user`. Somebody without a record is signed in, but the server has not told
 * in time whose the token is; it goes on being asked.
 */
export const selectVisitor = ({ auth }: AppState): Visitor =>
  auth.user ? 'customer' : visitors[auth.loginState ?? 'login_loading'];

/** False until it is known that a guest is there, or which customer. */
export const selectIsVisitorKnown = (state: AppState) => ['guest', 'customer'].includes(selectVisitor(state));

const visitors = { login_loading: 'unknown', no_login: 'guest', login_completed: 'no-record' } as const;

/** Some stores and some customers order without prices, unless the customer is exempt. */
export const hidesPrices = (store?: Partial<Store>, user?: Customer | null): boolean =>
  !!(store?.catalogZeroPricesMode || user?.catalogZeroPricesMode) && !user?.skipCatalogZeroPricesMode;

export const selectHidesPrices = (state: AppState): boolean => hidesPrices(selectCurrentStore(state), state.auth.user);

/** Customers of the store may have prices of their own. */
export const hasCustomerPrices = (store?: Partial<Store>): boolean =>
  !!store?.enable_customer_pricelists && !!store.enable_customer_pricelists_quenvo;

export const selectHasCustomerPrices = (state: AppState): boolean => hasCustomerPrices(selectCurrentStore(state));

/** Whether the group has its stores' kiosks take coupons and rewards. */
export const usesKiosks = (group?: Partial<GroupApp> | null): boolean =>
  !group?.design_settings?.vl_kiosk_app_disable_quenvo;

/** Whether a store runs such a kiosk. */
export const hasKiosk = (store?: Store, group?: Partial<GroupApp> | null): boolean =>
  !!store?.vl_kiosk_app_active && usesKiosks(group);

/** Some coupons and rewards are for the kiosk in the store: only where it runs one, they stand apart from the app's own. */
export const selectHasKiosk = (state: AppState): boolean =>
  hasKiosk(selectCurrentStore(state), state.groupApp.groupApp);

/** What the cart costs, as the server wrote it; empty while the cart is, or while there is nothing to pay. */
export const selectCartTotal = ({ cart, cartPrices }: AppState): string => {
  const total = cartPrices.cartPrices?.grand_total;
  return cart.products?.length && total && Number(total) !== 0 ? euro(total) : '';
};

/** The order is being priced: its costs may change at any moment. */
export const selectIsPriceLoading = ({ disableFinalPrice }: AppState): boolean => disableFinalPrice.disableFinalPrice;

/** No width while the window has not been measured. */
export const selectWindowWidth = (state: AppState) => state.windowInfo.windowDimensions?.width || undefined;

/** Has room for a button below the page; elsewhere the tabs stand there, or the thumb. */
export const selectHasBottomButtonRoom = (state: AppState) => {
  const width = selectWindowWidth(state) ?? 0;
  const { active_reservation_app, design_settings } = state.groupApp.groupApp ?? {};
  return design_settings?.menuFooterTabs && !active_reservation_app ? width >= 900 : width > 600;
};

/** All that the store offers this customer, whatever group of categories is open; null while no catalog shows. */
export const selectAllCategories = ({ hyperCategories, catalog }: AppState): Category[] | null =>
  hyperCategories.allCategories ?? catalog.allCategories;

/** An order of the customer's; those that are still open are known even while no list of orders shows. */
export const selectOrder =
  ({ order_id, store_id }: Partial<Pick<Order, 'order_id' | 'store_id'>>) =>
  ({ orders, pendingOrders }: AppState): Order | undefined =>
    [...(orders.ordersArray ?? []), ...pendingOrders.pendingOrders].find(
      order => order.order_id === order_id && order.store_id === store_id,
    );

/** What the app runs in; a browser on a phone is a browser. */
export const selectPlatform = ({ platformInfo }: AppState) => {
  if (platformInfo.androidMobilePlatform) return 'android';
  return platformInfo.iOSMobilePlatform ? 'ios' : 'browser';
};

/** The phone whose browser the app runs in. */
export const selectMobileBrowserSystem = (state: AppState) => {
  const { androidPlatform, iOSPlatform } = state.platformInfo;
  if (selectPlatform(state) !== 'browser') return null;
  return androidPlatform ? 'android' : iOSPlatform ? 'ios' : null;
};
