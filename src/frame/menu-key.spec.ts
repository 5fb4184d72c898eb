import { menuKey } from './menu-key';

it.each([
  ['/catalog/pondic-grill', 'catalog'],
  ['/cart', 'cart'],
  ['/payment-cards', 'payment-cards'],
  ['/loyaltySystem/loyalty-home', 'loyaltySystem'],
  ['/reservationSystem/reservation-home', 'homepage'],
  ['/reservationSystem/reservation-my-dates', undefined],
  ['/bundle-update', undefined],
])('returns the entry of the side menu that belongs to a page: URL %s, entry %s', (url, key) => {
  expect(menuKey(url)).toBe(key);
});
