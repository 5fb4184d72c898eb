import type { Product } from '../core/records/product';
import { fitsMethod, onlyForKey } from './fits-method';
import type { DeliveryKind } from './prices';

const kinds: DeliveryKind[] = ['none', 'delivery', 'takeaway', 'dinein', 'altdinein', null];
const kept = { hideOtherDeliveryMethods: true };

it.each<[Partial<Product>, DeliveryKind[]]>([
  [{ pickup: true }, kinds],
  [{ ...kept, pickup: true }, ['none', 'takeaway', null]],
  [{ ...kept, pickup: true, delivery: true }, ['none', 'delivery', 'takeaway', null]],
  [{ ...kept, dinein: true }, ['none', 'dinein', 'altdinein', null]],
  [kept, kinds],
])('%j fits %j', (offer, fitting) => expect(kinds.filter(kind => fitsMethod(offer, kind))).toEqual(fitting));

it.each<[Partial<Product>, string, DeliveryKind[]]>([
  [{ pickup: true }, 'only-for-pick-up', ['delivery', 'dinein', 'altdinein']],
  [{ ...kept, pickup: true }, 'only-for-pick-up', ['none', 'delivery', 'dinein', 'altdinein', null]],
  [{ delivery: true }, 'only-for-delivery', ['takeaway', 'dinein', 'altdinein']],
  [{ delivery: true, dinein: true }, 'only-for-delivery-and-dinein', ['takeaway']],
  [{ delivery: true, pickup: true }, 'only-for-delivery-and-takeaway', ['dinein', 'altdinein']],
  [{ pickup: true, dinein: true }, 'only-for-takeaway-and-dinein', ['delivery']],
  [{ delivery: true, pickup: true, dinein: true }, '', []],
  [{ ...kept }, '', []],
  [{ pickup: true, availableTotal: false }, '', []],
])('%j says "%s" for %j', (offer, key, concerned) => {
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
