import type { GroupApp, InfoMessage } from '../../core/records/group';
import type { Store } from '../../core/records/store';
import { hasKiosk } from '../../core/store/selectors';

/** The pages that a message can name, and their addresses here. */
const urls: Record<string, string> = {
  catalog: '/catalog',
  cart: '/cart',
  points: '/points',
  'discount-coupons': '/discount-coupons',
  orders: '/orders',
  reservations: '/reservations',
  contests: '/contests',
  favorites: '/favoriteProducts',
  'loyalty-home': '/loyaltySystem/loyalty-home',
  affiliate: '/affiliate',
  kiosk: '/kiosk',
};

/** The page to which a message leads; undefined where the group or the store has no such page. */
export function messagePage(
  { navigationPage: page = '' }: Pick<InfoMessage, 'navigationPage'>,
  group: GroupApp | null,
  store?: Store,
) {
  const isUnavailable =
    (page === 'affiliate' && !group?.affiliateActive) || (page === 'kiosk' && !hasKiosk(store, group));
  return isUnavailable ? undefined : urls[page];
}
