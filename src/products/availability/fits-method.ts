import type { OrderType } from '../../core/records/delivery';
import type { Product } from '../../core/records/product';

const methods = ['delivery', 'pickup', 'dinein'] as const;
type Method = (typeof methods)[number];

const methodOf: Partial<Record<OrderType, Method>> = {
  delivery: 'delivery',
  takeaway: 'pickup',
  dinein: 'dinein',
  altdinein: 'dinein',
};

type Offer = Partial<Pick<Product, Method | 'hideOtherDeliveryMethods'>>;

const offeredFor = (product: Offer) => methods.filter(method => product[method]);

/** A product that names no method is offered for each. */
export function isOfferedFor(product: Offer, kind: OrderType | null): boolean {
  const chosen = kind && methodOf[kind];
  const offered = offeredFor(product);
  return !chosen || !offered.length || offered.includes(chosen);
}

/** Products that are kept for some methods vanish for the others. */
export const fitsMethod = (product: Offer, kind: OrderType | null): boolean =>
  !product.hideOtherDeliveryMethods || isOfferedFor(product, kind);

const onlyFor: Record<string, string> = {
  pickup: 'only-for-pick-up',
  delivery: 'only-for-delivery',
  dinein: 'only-for-dinein',
  'delivery dinein': 'only-for-delivery-and-dinein',
  'delivery pickup': 'only-for-delivery-and-takeaway',
  'pickup dinein': 'only-for-takeaway-and-dinein',
};

/** Tells for which methods a product can be had, where the chosen one is not among them. */
export function onlyForKey(product: Product, kind: OrderType | null): string | undefined {
  if (!product.activeTotal || !isOrderable(product)) return undefined;
  const chosen = kind && methodOf[kind];
  const concerns = chosen ? !product[chosen] : product.hideOtherDeliveryMethods;
  const key = onlyFor[offeredFor(product).join(' ')];
  return concerns && key ? `product-details.${key}` : undefined;
}

/** It can be had now, and so can a category in which it stands. */
export const isOrderable = (product: Product): boolean =>
  !!product.availableTotal && !!product.product_categories_availability_check;
