/*
 * Table-driven tests for the notes above a product's options, the text that replaces a missing
 * price and the price on the add button. Each row lists only the fields that matter, and a small
 * helper completes them to a product. The functions under test are pure, so rows share no state
 * and their order is free.
 */
import type { OrderType } from '../core/records/delivery';
import type { Product } from '../core/records/product';
import { buttonPrice, productNotes, substitutePrice } from './product-notes';

const product = (fields: Partial<Product>): Product => ({ product_id: 'pizza', ...fields });

// Order types are joined in a fixed order, giving "delivery-dinein"; with all three set, the
// general discount note is returned instead.
it.each<[Partial<Product>, string[]]>([
  [{}, []],
  [{ promo: true }, ['product-not-get-coupons-or-discounts']],
  [
    { category: { category_id: 'deals', promo: true }, tags: { deal: true } },
    ['product-already-promo-not-get-coupons-or-discounts'],
  ],
  [{ promo_onlydelivery: true, promo_onlydinein: true }, ['product-not-get-coupons-or-discount-on-delivery-dinein']],
  [
    { promo_onlydelivery: true, promo_onlytakeaway: true, promo_onlydinein: true },
    ['product-not-get-coupons-or-discounts'],
  ],
  [{ pointsSystemException: true }, ['product-is-point-exception']],
  [{ plasticWrapperTax: true, plasticWrapperTaxWeight: 2 }, ['tax-for-two-plastic-wrappers']],
  [{ plasticWrapperTax: true, plasticWrapperTaxWeight: 3 }, ['tax-for-one-plastic-wrappers']],
])('returns the notes of a product with %j', (fields, texts) => {
  // The points note needs this flag, the group's points system and the product's own exception
  // together, so only the row with the exception gets it.
  const store = { store_id: 'grill', overridePromoItemsForPointsSystem: true };
  // The fee must be 0 here, because any other fee replaces the plastic wrapper note with the fee
  // warning.
  const notes = productNotes(product(fields), { store, group: { group: 'pondic', pointsSystem: true }, fee: 0 });
  expect(notes.map(({ text }) => text.slice(text.lastIndexOf('.') + 1))).toEqual(texts);
});

it("returns a warning about the tax on the product's plastic wrappers", () => {
  expect(productNotes(product({}), { fee: 0.2 })).toEqual([
    {
      text: 'product-details.in-product-will-be-applied-enviromental-fee',
      amount: '0.20€',
      suffix: 'product-details.with-vat-24-percent',
      isWarning: true,
    },
  ]);
});

// Take-away falls back to the general price, so a price of 6 suppresses the text; dine-in looks
// only at its own price and still shows "from 5€".
it.each<[OrderType | null, Partial<Product>, string | undefined]>([
  ['delivery', { price: '0.00' }, undefined],
  ['delivery', { price: 0 }, 'from 5€'],
  [null, { price: '' }, 'from 5€'],
  ['takeaway', { price: 6 }, undefined],
  ['takeaway', { virtual_price_takeaway: 'from 4€' }, 'from 4€'],
  ['dinein', { price: 6 }, 'from 5€'],
  ['altdinein', { price_dinein: 6 }, undefined],
])(
  'returns the text that a product shows instead of its price: order type %s, product with %j, text %s',
  (orderType, fields, text) => {
    expect(substitutePrice(product({ virtual_price: 'from 5€', ...fields }), orderType)).toBe(text);
  },
);

// The check for zero comes before the fee is added, so "0.00" with a fee of 0.2 gives an empty
// text, not "0.20€".
it.each([
  [{ total: '8.50', fee: 0 }, '8.50€'],
  [{ total: '8.50', fee: 0.2 }, '8.70€'],
  [{ total: '5.000', fee: 0.25, decimals: 3 }, '5.250€'],
  [{ total: '8.50', fee: 0, gift: true }, ''],
  [{ total: '0.00', fee: 0.2 }, ''],
  [{ total: '0.000', fee: 0 }, '0.000€'],
])('formats the price on the button that adds the product: %j', (total, text) => expect(buttonPrice(total)).toBe(text));
