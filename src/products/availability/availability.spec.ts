/*
 * Tests the rules that decide whether a product can be ordered, delivered to an address, shown for
 * an order type or explained as limited to other order types. The first two tables check flags
 * that the marking functions set on the product they return. The last two run each product through
 * one shared list of order types and compare the types that pass, so a row states both what is
 * accepted and what is rejected.
 */
import type { Category } from '../../core/records/catalog';
import type { OrderType } from '../../core/records/delivery';
import type { Product } from '../../core/records/product';
import { product } from '../options/samples';
import { isVisibleFor, markDeliveryArea, markOpenCategories, wrongOrderTypeKey } from './availability';

it.each<[string, Partial<Product>, boolean]>([
  ['its main category is open', { category_id: 'open' }, true],
  ['its main category is closed', { category_id: 'closed' }, false],
  ["its main category doesn't exist", { category_id: 'unknown' }, false],
  [
    'its main category is closed, another one is open',
    { category_id: 'closed', categories: [{ category_id: 'closed' }, { category_id: 'open' }] },
    true,
  ],
  [
    'its main category is closed, only a promotional one is open',
    { category_id: 'closed', categories: [{ category_id: 'offer' }] },
    false,
  ],
  [
    'its main category is closed, another one that contains it is open',
    { category_id: 'closed', product_id: 'soup' },
    true,
  ],
])('checks whether a product can be ordered now, depending on its categories: %s', (_, fields, open) => {
  // Categories are on the menu and open by default; only the id "closed" makes one unavailable.
  const category = (category_id: string, fields: Partial<Category> = {}): Category => ({
    category_id,
    activeTotal: true,
    availableTotal: category_id !== 'closed',
    ...fields,
  });
  // This category is open, but both flags together exclude it from the candidates unless it is the
  // product's main category. The closed main category then decides alone, and the result is false.
  const offer = category('offer', { promoCategory: true, check_promo_category_products_availability: true });
  // Listing the product inside a category links the two even if the product doesn't name that
  // category. For "soup", the open "evening" category therefore outweighs the closed main one.
  const soups = { products: [{ product_id: 'soup' }] };
  const categories = [category('open'), category('closed', soups), category('evening', soups), offer];
  const marked = markOpenCategories(product([], fields), categories);
  expect(marked.product_categories_availability_check).toBe(open);
});

// For take-away the product is returned unchanged, so the flag stays undefined rather than false.
it.each<[string, OrderType | null, Partial<Product>, boolean | undefined]>([
  ['the product has no areas of its own', 'delivery', {}, false],
  ['one of its areas contains the address', 'delivery', { validProductDeliveryAreas: [{ timestamp: '2' }] }, false],
  ['none of its areas contains the address', 'delivery', { validProductDeliveryAreas: [{ timestamp: 3 }] }, true],
  [
    'none of its areas contains the address, but the order is for take-away',
    'takeaway',
    { validProductDeliveryAreas: [{ timestamp: 3 }] },
    undefined,
  ],
])('checks whether a product can be delivered to the address: %s', (_, orderType, fields, notValidDeliveryArea) => {
  // Only areas with a true status contain the address, here 1 and 2. Timestamps are compared as
  // strings, so the product's "2" matches the number 2, while 3 is rejected although it is in the
  // list.
  const areas = [
    { timestamp: 1, status: true },
    { timestamp: 2, status: true },
    { timestamp: 3, status: false },
  ];
  // The address only has to be present; its fields aren't read, so an empty object is enough.
  expect(markDeliveryArea(product([], fields), orderType, {} as never, areas).notValidDeliveryArea).toBe(
    notValidDeliveryArea,
  );
});

/**
 * Null stands for an order type not chosen yet. It passes each visibility check, since there is no
 * method to compare with.
 */
const allOrderTypes: (OrderType | null)[] = [null, 'delivery', 'takeaway', 'dinein', 'altdinein'];
const hidesOtherTypes = { hideOtherDeliveryMethods: true };

// Without the hiding flag a product stays visible for all order types, even if it is offered for
// pick-up only. With the flag but no method of its own, it also counts as offered for all.
it.each<[Partial<Product>, (OrderType | null)[]]>([
  [{ pickup: true }, allOrderTypes],
  [{ ...hidesOtherTypes, pickup: true }, [null, 'takeaway']],
  [{ ...hidesOtherTypes, pickup: true, delivery: true }, [null, 'delivery', 'takeaway']],
  [{ ...hidesOtherTypes, dinein: true }, [null, 'dinein', 'altdinein']],
  [hidesOtherTypes, allOrderTypes],
])('shows a product with %j only for the order types %j', (product, fitting) =>
  expect(allOrderTypes.filter(orderType => isVisibleFor(product, orderType))).toEqual(fitting),
);

// With no order type chosen, a text appears only if the product hides other methods. Products with
// no method or all three have no matching text, so their rows expect an empty list.
it.each<[Partial<Product>, string, (OrderType | null)[]]>([
  [{ pickup: true }, 'only-for-pick-up', ['delivery', 'dinein', 'altdinein']],
  [{ ...hidesOtherTypes, pickup: true }, 'only-for-pick-up', [null, 'delivery', 'dinein', 'altdinein']],
  [{ delivery: true }, 'only-for-delivery', ['takeaway', 'dinein', 'altdinein']],
  [{ delivery: true, dinein: true }, 'only-for-delivery-and-dinein', ['takeaway']],
  [{ delivery: true, pickup: true }, 'only-for-delivery-and-takeaway', ['dinein', 'altdinein']],
  [{ pickup: true, dinein: true }, 'only-for-takeaway-and-dinein', ['delivery']],
  [{ delivery: true, pickup: true, dinein: true }, '', []],
  [{ ...hidesOtherTypes }, '', []],
  [{ pickup: true, availableTotal: false }, '', []],
])(
  'explains that a product is not available for the order type: product with %j, text "%s", order types %j',
  (fields, key, expected) => {
    // These three flags must be true before any text is returned; the row with `availableTotal:
    // false` overrides one and gets none.
    const product: Product = {
      product_id: 'soup',
      activeTotal: true,
      availableTotal: true,
      product_categories_availability_check: true,
      ...fields,
    };
    const orderTypes = allOrderTypes.filter(orderType => wrongOrderTypeKey(product, orderType));
    expect(orderTypes).toEqual(expected);
    // Rows with an empty list skip this loop, so their empty key is never compared.
    for (const orderType of orderTypes) expect(wrongOrderTypeKey(product, orderType)).toBe(`product-details.${key}`);
  },
);
