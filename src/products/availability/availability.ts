import type { Address, DeliveryArea } from '../../core/records/address';
import type { Category } from '../../core/records/catalog';
import type { OrderType } from '../../core/records/delivery';
import type { Offered, Product } from '../../core/records/product';
import { changeBundled } from '../options/change-choices';

/** A product, an option or a choice is on the menu, and to be had now. */
export function isAvailable({ activeTotal, availableTotal, active, available }: Offered): boolean {
  const judged = [activeTotal, availableTotal].every(verdict => (verdict ?? 'null') !== 'null');
  return judged ? !!activeTotal && !!availableTotal : !!active && !!available;
}

/** It can be had now, and so can a category in which it stands. */
export const isOrderable = (product: Product): boolean =>
  !!product.availableTotal && !!product.product_categories_availability_check;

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
export function isAvailableFor(product: Offer, orderType: OrderType | null): boolean {
  const chosen = orderType && methodOf[orderType];
  const offered = offeredFor(product);
  return !chosen || !offered.length || offered.includes(chosen);
}

/** Products that are kept for some methods vanish for the others. */
export const fitsMethod = (product: Offer, orderType: OrderType | null): boolean =>
  !product.hideOtherDeliveryMethods || isAvailableFor(product, orderType);

const onlyFor: Record<string, string> = {
  pickup: 'only-for-pick-up',
  delivery: 'only-for-delivery',
  dinein: 'only-for-dinein',
  'delivery dinein': 'only-for-delivery-and-dinein',
  'delivery pickup': 'only-for-delivery-and-takeaway',
  'pickup dinein': 'only-for-takeaway-and-dinein',
};

/** Tells for which methods a product can be had, where the chosen one is not among them. */
export function onlyForKey(product: Product, orderType: OrderType | null): string | undefined {
  if (!product.activeTotal || !isOrderable(product)) return undefined;
  const chosen = orderType && methodOf[orderType];
  const concerns = chosen ? !product[chosen] : product.hideOtherDeliveryMethods;
  const key = onlyFor[offeredFor(product).join(' ')];
  return concerns && key ? `product-details.${key}` : undefined;
}

export const holding = (product: Product) => (category: Category) =>
  !!category.products?.some(({ product_id }) => product_id === product.product_id);

/**
 * Whether the categories of a product let it be shown and ordered, and those of the products in its bundles. `current` is
 * the one in which the customer finds it.
 */
export function markOpenCategories<P extends Product>(
  product: P,
  categories: readonly Category[],
  current?: Category,
): P {
  const deciding = decidingCategories(product, categories, current);
  return {
    ...changeBundled(product, child => markOpenCategories(child, categories, current)),
    product_categories_availability_check: deciding.some(category => category.availableTotal),
    product_categories_active_check: deciding.some(category => category.activeTotal),
  };
}

/** A product is at home in one category and may stand in more; those that gather products decide nothing alone. */
function decidingCategories(product: Product, categories: readonly Category[], current?: Category): Category[] {
  const home = categories.find(({ category_id }) => category_id === product.category_id);
  if (home?.availableTotal && home.activeTotal) return [home];
  const listed = new Set(product.categories?.map(({ category_id }) => category_id));
  const places = categories.filter(category => {
    const { category_id, promoCategory, check_promo_category_products_availability: gathers } = category;
    if (category === home || (category_id === current?.category_id && !promoCategory)) return true;
    return listed.has(category_id) && !(promoCategory && gathers);
  });
  return places.length || !current ? places : [current];
}

/** Some products are delivered to a part of the store's areas only. */
export function markDeliveryArea<P extends Product>(
  product: P,
  orderType: OrderType | null,
  address: Address | null,
  areas: readonly DeliveryArea[] | null,
): P {
  if (!(orderType === 'delivery' || orderType === null) || !address || !areas?.length) return product;
  const served = product.validProductDeliveryAreas?.map(area => `${area.timestamp}`);
  const serving = areas.filter(area => area.status).map(area => `${area.timestamp}`);
  return { ...product, notValidDeliveryArea: !!served?.length && !serving.some(area => served.includes(area)) };
}
