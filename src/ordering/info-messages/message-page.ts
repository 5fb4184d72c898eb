import type { GroupApp, InfoMessage } from '../../core/records/group';
import type { Store } from '../../core/records/store';
import { hasKiosk } from '../../core/store/selectors';

/** URLs of the pages that `navigationPage` can name. */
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

/** Returns the URL of the page that a message links to; undefined if the group or store doesn't have that page. */
export function messagePageUrl(
  { navigationPage: page = '' }: Pick<InfoMessage, 'navigationPage'>,
  group: GroupApp | null,
  store?: Store,
) {
  const isUnavailable =
    (page === 'affiliate' && !group?.affiliateActive) || (page === 'kiosk' && !hasKiosk(store, group));
  return isUnavailable ? undefined : urls[page];
}
