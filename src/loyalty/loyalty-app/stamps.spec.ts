import type { LoyaltyProduct } from '../../core/records/loyalty';
import { couponsInOrder, stampsOf } from './stamps';

const rule = { loyalty_product_rule_id: 'coffee', target_quantity: 5 };
const products = (expected: string, changes: Partial<LoyaltyProduct> = {}) =>
  expected.split(' ').map(hour => ({
    timestamp: hour,
    purchase_timestamp: Number(hour),
    loyalty_product_rule_id: 'coffee',
    status: 'active',
    ...changes,
  }));

it.each([
  ['the earliest, of more than it holds', products('10 09 11 08 12 07'), '07 08 09 10 11'],
  ['as many as it holds, as they come', products('10 09 11 08 12'), '10 09 11 08 12'],
  ['those that count', [...products('10 09 11'), ...products('08 07', { status: 'used' })], '10 09 11'],
  ['no other card’s', [...products('10'), ...products('09', { loyalty_product_rule_id: 'burger' })], '10'],
  ['none yet', [], ''],
])('a card has %s', (_, products, expected) => {
  expect(
    stampsOf(rule, products)
      .map(({ timestamp }) => timestamp)
      .join(' '),
  ).toBe(expected);
});

it('lists coupons by what can be done with them, the newest first', () => {
  const [used, expired, older, newer] = [
    { timestamp: '9', status: 'used' as const },
    { timestamp: 8, status: 'expired' as const },
    { timestamp: '7', status: 'active' as const },
    { timestamp: 10, status: 'active' as const },
  ];
  expect(couponsInOrder([used, expired, older, newer])).toEqual([newer, older, expired, used]);
});
