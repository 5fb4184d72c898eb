import type { LoyaltyProduct } from '../../core/records/loyalty';
import { sortCoupons, stampsOf } from './stamps';

const rule = { loyalty_product_rule_id: 'coffee', target_quantity: 5 };
const products = (hours: string, changes: Partial<LoyaltyProduct> = {}) =>
  hours.split(' ').map(hour => ({
    timestamp: hour,
    purchase_timestamp: Number(hour),
    loyalty_product_rule_id: 'coffee',
    status: 'active',
    ...changes,
  }));

it.each([
  ['the earliest ones if there are too many', products('10 09 11 08 12 07'), '07 08 09 10 11'],
  ['all of them, in their order, if the card is just full', products('10 09 11 08 12'), '10 09 11 08 12'],
  ['only active ones', [...products('10 09 11'), ...products('08 07', { status: 'used' })], '10 09 11'],
  ['none of another card', [...products('10'), ...products('09', { loyalty_product_rule_id: 'burger' })], '10'],
  ['none if nothing was bought', [], ''],
])('returns the stamps to show on a card: %s', (_, products, expected) => {
  expect(
    stampsOf(rule, products)
      .map(({ timestamp }) => timestamp)
      .join(' '),
  ).toBe(expected);
});

it('sorts coupons by status, and the newest first within each status', () => {
  const [used, expired, older, newer] = [
    { timestamp: '9', status: 'used' as const },
    { timestamp: 8, status: 'expired' as const },
    { timestamp: '7', status: 'active' as const },
    { timestamp: 10, status: 'active' as const },
  ];
  expect(sortCoupons([used, expired, older, newer])).toEqual([newer, older, expired, used]);
});
