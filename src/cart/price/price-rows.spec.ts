import type { CartPrices } from '../../core/records/cart';
import { type PriceRowKind, type SummaryContext, priceRows } from './price-rows';

const nothing: CartPrices = {
  subtotal: '10.00',
  discount_amount: '0.00',
  deliveryCost: '',
  cartCustomOptionsTotalPrice: '0.00',
  vat_total: '0.00',
  grand_total: '10.00',
  amountToMinimumOrder: null,
};
const collected: SummaryContext = {
  isCollected: true,
  hasLines: true,
  hasEnvironmentalFee: false,
  hideZeroPrices: false,
};
const delivered: SummaryContext = { ...collected, isCollected: false, deliveryTerms: { store_id: 's' } };
const taxed = { ...collected, store: { store_id: 's', catalogPricesWithoutVat: true } };

it.each<[string, Partial<CartPrices>, SummaryContext, string]>([
  ['products only', {}, collected, 'total 10.00'],
  ['a discount', { discount_amount: '2.00' }, collected, 'subtotal 10.00, discount 2.00, total 10.00'],
  [
    'a discount without a subtotal',
    { subtotal: null!, discount_amount: '2.00' },
    collected,
    'discount 2.00, total 10.00',
  ],
  ['delivery', { deliveryCost: 2.5 }, delivered, 'subtotal 10.00, delivery 2.50, total 10.00'],
  ['free delivery', { deliveryCost: 0 }, delivered, 'delivery 0, total 10.00'],
  [
    'an address outside the delivery area',
    { deliveryCost: 0 },
    { ...delivered, deliveryTerms: undefined },
    'total 10.00',
  ],
  [
    'extras',
    {
      cartCustomOptionsTotalPrice: '1.60',
      deliveryTipsTotal: '1.00',
      wrapperTaxTotal: 0,
      cartCustomOptionsTotalPriceWithoutTipsAndWrapperTax: 0.6,
    },
    collected,
    'subtotal 10.00, tips 1.00, extras 0.6, total 10.00',
  ],
  ['VAT not included in the prices', { vat_total: '1.30' }, taxed, 'subtotal 10.00, total 10.00'],
  [
    'VAT by rate, not included in the prices',
    { vat_total: '1.30' },
    { ...taxed, store: { ...taxed.store!, enable_catalog_vat_levels: true } },
    'subtotal 10.00, vat 1.30, total 10.00',
  ],
  ['a total of zero', { grand_total: '0.00' }, collected, 'total 0.00'],
  ['a total of zero that the group hides', { grand_total: '0.00' }, { ...collected, hideZeroPrices: true }, ''],
  ['an empty cart', { discount_amount: '2.00' }, { ...collected, hasLines: false }, ''],
])('returns the rows of the price summary for %s', (_, prices, context, rows) => {
  const shown = priceRows({ ...nothing, ...prices }, context);
  expect(shown.map(({ kind, amount }) => `${kind satisfies PriceRowKind} ${amount}`).join(', ')).toBe(rows);
});
