/** Parts of URLs and the menu entries they belong to; the first match counts. */
const urlParts = [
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
export type MenuKey = Extract<(typeof urlParts)[number], string>;

const keysByUrlPart = urlParts.map(urlPart => (typeof urlPart === 'string' ? [urlPart, urlPart] : urlPart));

/** Returns the menu entry of a page. If the page has none, returns `undefined`, and the former entry stays active. */
export const menuKey = (url: string) => keysByUrlPart.find(([part]) => url.split('?')[0].includes(part))?.[1];
