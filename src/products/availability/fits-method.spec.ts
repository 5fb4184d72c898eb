/*
 * Tests which order types a product fits and which text names the methods it is limited to. Both
 * tables filter the same list of order types, null included, so each row also proves that the
 * types it omits give the opposite result.
 */
import type { OrderType } from '../../core/records/delivery';
import type { Product } from '../../core/records/product';
import { fitsMethod, onlyForKey } from './fits-method';

const kinds: (OrderType | null)[] = [null, 'delivery', 'takeaway', 'dinein', 'altdinein'];
/**
 * Hiding takes effect only together with at least one offered method; alone, this flag leaves the
 * product fitting every order type.
 */
const kept = { hideOtherDeliveryMethods: true };

// Dine-in and its alternative map to the same method, so `dinein: true` admits both.
it.each<[Partial<Product>, (OrderType | null)[]]>([
  [{ pickup: true }, kinds],
  [{ ...kept, pickup: true }, [null, 'takeaway']],
  [{ ...kept, pickup: true, delivery: true }, [null, 'delivery', 'takeaway']],
  [{ ...kept, dinein: true }, [null, 'dinein', 'altdinein']],
  [kept, kinds],
])('%j fits %j', (offer, fitting) => expect(kinds.filter(kind => fitsMethod(offer, kind))).toEqual(fitting));

// The text depends on the product's methods, not on the chosen type: a product for delivery and
// dine-in gives one key, and only take-away triggers it.
it.each<[Partial<Product>, string, (OrderType | null)[]]>([
  [{ pickup: true }, 'only-for-pick-up', ['delivery', 'dinein', 'altdinein']],
  [{ ...kept, pickup: true }, 'only-for-pick-up', [null, 'delivery', 'dinein', 'altdinein']],
  [{ delivery: true }, 'only-for-delivery', ['takeaway', 'dinein', 'altdinein']],
  [{ delivery: true, dinein: true }, 'only-for-delivery-and-dinein', ['takeaway']],
  [{ delivery: true, pickup: true }, 'only-for-delivery-and-takeaway', ['dinein', 'altdinein']],
  [{ pickup: true, dinein: true }, 'only-for-takeaway-and-dinein', ['delivery']],
  [{ delivery: true, pickup: true, dinein: true }, '', []],
  [{ ...kept }, '', []],
  [{ pickup: true, availableTotal: false }, '', []],
])('%j says "%s" for %j', (offer, key, concerned) => {
  // The row's fields come last so that they can override these defaults, as `availableTotal:
  // false` does to suppress the text.
  const product: Product = {
    product_id: 'soup',
    activeTotal: true,
    availableTotal: true,
    product_categories_availability_check: true,
    ...offer,
  };
  const told = kinds.filter(kind => onlyForKey(product, kind));
  expect(told).toEqual(concerned);
  for (const kind of told) expect(onlyForKey(product, kind)).toBe(`product-details.${key}`);
});
