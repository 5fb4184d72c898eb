import { menuKey } from '../../frame/menu-key';
import { imageRatio } from './app-window';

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

it.each([
  [0.68, '9x16'],
  [0.69, '1x1'],
  [1.25, '1x1'],
  [1.26, '16x9'],
])('for a window with the width-to-height ratio %s, selects pictures in the format %s', (ratio, shape) => {
  expect(imageRatio(ratio)).toBe(shape);
});
