/** Parts of URLs and the menu entries they belong to; the first match counts. */
const parts = [
  'catalog',
  'cart',
  'homepage',
  'orders',
  'payment-cards',
  'discount-coupons',
  'deliveryAreas',
  'loyaltySystem',
  'storeSchedule',
  'payment-terms',
  'points',
  'ratings',
  ['categoriesBrowser', 'catalog'],
  ['home', 'homepage'],
  'favoriteProducts',
  'account-settings',
  'affiliate',
  'reservations',
  'kiosk',
  'contests',
] as const;
export type MenuKey = Extract<(typeof parts)[number], string>;

const keys = parts.map(entry => (typeof entry === 'string' ? [entry, entry] : entry));

/** Returns the menu entry of a page. If the page has none, returns `undefined`, and the former entry stays active. */
export const menuKey = (url: string) => keys.find(([part]) => url.includes(part))?.[1];
