import { pick } from 'es-toolkit';
import type { GroupApp } from '../../core/records/group';
import type { AppState } from '../../core/store/root';
import {
  hasKiosk,
  selectCanReferFriends,
  selectCurrentStore,
  selectGroup,
  selectLanguage,
  selectReservationStores,
} from '../../core/store/selectors';
import type { MenuKey } from '../../frame/menu-key';
import { cartCount } from '../../products/cart-lines/cart-lines';
import { textOfGroup } from '../../ui/texts/group-text';
import { textFor } from '../../ui/texts/text-for';

export interface MenuEntry {
  /** Route of the page; compared with `activeRoute` to mark the current entry. */
  key: string;
  /** Translation key, or a text that needs no translation. */
  text: string;
  icon: string;
  badge?: number | null;
}

type Facts = ReturnType<typeof factsOf>;
interface Rule {
  text: string | ((facts: Facts) => string);
  icon: string;
  isVisible?: (facts: Facts) => unknown;
  badge?: (facts: Facts) => number | null;
}

const always = () => true;

/** All menu entries, in the order in which the menu shows them. */
const rules: Partial<Record<MenuKey, Rule>> = {
  homepage: { text: 'pages.homepage', icon: 'home' },
  cart: {
    text: 'pages.cart',
    icon: 'cart',
    isVisible: ({ cartLines }) => cartLines?.length,
    badge: ({ cartLines }) => cartCount(cartLines),
  },
  catalog: {
    text: catalogName,
    icon: 'list',
    isVisible: ({ store, user }) => store && (!store.showOnlyFavoritesCatalog || user),
  },
  affiliate: {
    text: ({ group, language }) => textOfGroup(group.affiliateSideMenuTitle, group, language),
    icon: 'megaphone',
    isVisible: ({ stores, canReferFriends }) => stores && canReferFriends,
  },
  kiosk: {
    text: 'pages.kiosk',
    icon: 'qr',
    isVisible: ({ group, stores }) =>
      (group.pointsSystem || group.couponsPage) && stores?.some(store => hasKiosk(store, group)),
  },
  favoriteProducts: {
    text: 'pages.favorites',
    icon: 'heart',
    isVisible: ({ store, user }) => user && !store?.showOnlyFavoritesCatalog,
  },
  orders: { text: 'pages.orders', icon: 'receipt', isVisible: ({ user }) => user },
  reservations: {
    text: 'pages.reservations',
    icon: 'calendar',
    isVisible: ({ reservationStoreCount }) => reservationStoreCount,
  },
  'payment-cards': {
    text: 'pages.payment-cards',
    icon: 'card',
    isVisible: ({ user, paymentGateways }) =>
      user &&
      (paymentGateways.showPaymentCards ||
        paymentGateways.showPaymentCardsCustomerOnly ||
        (user.admin && paymentGateways.showPaymentCardsAdminOnly)),
  },
  points: { text: 'pages.points', icon: 'gift', isVisible: ({ group }) => group.pointsSystem },
  'discount-coupons': {
    text: 'pages.discount-coupons',
    icon: 'coupon',
    isVisible: ({ group, user }) => user && group.couponsPage,
    badge: ({ activeCouponCount }) => activeCouponCount,
  },
  contests: {
    text: 'pages.contests',
    icon: 'trophy',
    isVisible: ({ group }) => group.contestSystemEnabled,
    badge: ({ activeDrawCount }) => activeDrawCount,
  },
  deliveryAreas: {
    text: 'pages.delivery-areas',
    icon: 'map',
    isVisible: ({ store }) => !store?.disableDeliveryAreas,
  },
  loyaltySystem: {
    text: 'pages.loyalty-system',
    icon: 'star',
    isVisible: ({ group, store }) => store && group.active_loyalty_app,
  },
  ratings: {
    text: 'pages.ratings',
    icon: 'star-half',
    isVisible: ({ stores, user }) => user && stores && (stores.length > 1 || stores[0]?.reviewSystemActivated),
  },
  storeSchedule: { text: 'pages.store-schedule', icon: 'info' },
  'payment-terms': {
    text: 'pages.payment-terms',
    icon: 'clipboard',
    isVisible: ({ stores }) => stores?.some(store => store.showPaymentTerms),
  },
};

/** The only pages in the menu of guests with a table's account. */
const tableAccountPages: MenuKey[] = ['catalog', 'cart', 'orders', 'payment-terms'];

/** Returns the menu entries of all pages that are available to this customer at this store. */
export function menuEntries(state: AppState): MenuEntry[] {
  const facts = factsOf(state);
  return Object.entries(facts.user?.only_dinein ? pick(rules, tableAccountPages) : rules)
    .filter(([, { isVisible = always }]) => isVisible(facts))
    .map(([key, { text, icon, badge }]) => ({
      key,
      text: typeof text === 'string' ? text : text(facts),
      icon,
      badge: badge?.(facts),
    }));
}

const factsOf = (state: AppState) => ({
  group: selectGroup(state) ?? ({} as Partial<GroupApp>),
  language: selectLanguage(state),
  stores: state.stores.stores,
  store: selectCurrentStore(state),
  user: state.auth.user,
  reservationStoreCount: selectReservationStores(state).length,
  cartLines: state.cart.products,
  paymentGateways: state.paymentGateWays,
  activeCouponCount: state.cartActiveCoupons.activeCoupons?.filter(({ status }) => status === 'active').length ?? 0,
  activeDrawCount: state.loyaltySystem.activeDrawsNumber,
  canReferFriends: selectCanReferFriends(state),
});

function catalogName({ group, language }: Facts) {
  const { sideCatalogMenuButtonCustomTextEnabled: hasOwnName, sideCatalogMenuButtonCustomText } =
    group.design_settings ?? {};
  return (hasOwnName && textFor(sideCatalogMenuButtonCustomText, language)) || 'pages.catalog';
}
