/** Entries of the side menu, found by a part of the address; the first one that fits counts. */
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

/** The side menu's entry for a page; a page without one leaves the former entry active. */
export const menuKey = (url: string) => keys.find(([part]) => url.includes(part))?.[1];
