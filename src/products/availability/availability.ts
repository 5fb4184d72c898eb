import type { Address, DeliveryArea } from '../../core/records/address';
import type { Category } from '../../core/records/catalog';
import type { OrderType } from '../../core/records/delivery';
import type { Offered, Product } from '../../core/records/product';
import { changeBundled } from '../options/change-choices';

/** A product, an option or a choice is on the menu, and to be had now. */
export function isAvailable({ activeTotal, availableTotal, active, available }: Offered): boolean {
  const hasTotals = [activeTotal, availableTotal].every(flag => (flag ?? 'null') !== 'null');
  return hasTotals ? !!activeTotal && !!availableTotal : !!active && !!available;
}

/** It can be had now, and so can a category in which it stands. */
export const isOrderable = (product: Product): boolean =>
  !!product.availableTotal && !!product.product_categories_availability_check;

const methods = ['delivery', 'pickup', 'dinein'] as const;
type Method = (typeof methods)[number];

const methodByOrderType: Partial<Record<OrderType, Method>> = {
  delivery: 'delivery',
  takeaway: 'pickup',
  dinein: 'dinein',
  altdinein: 'dinein',
};

type Offer = Partial<Pick<Product, Method | 'hideOtherDeliveryMethods'>>;

const methodsOf = (product: Offer) => methods.filter(method => product[method]);

/** A product that names no method is offered for each. */
export function isAvailableFor(product: Offer, orderType: OrderType | null): boolean {
  const method = orderType && methodByOrderType[orderType];
  const offeredMethods = methodsOf(product);
  return !method || !offeredMethods.length || offeredMethods.includes(method);
}

/** Products that are kept for some methods vanish for the others. */
export const fitsMethod = (product: Offer, orderType: OrderType | null): boolean =>
  !product.hideOtherDeliveryMethods || isAvailableFor(product, orderType);

const onlyForTexts: Record<string, string> = {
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
  const method = orderType && methodByOrderType[orderType];
  const isOtherMethod = method ? !product[method] : product.hideOtherDeliveryMethods;
  const key = onlyForTexts[methodsOf(product).join(' ')];
  return isOtherMethod && key ? `product-details.${key}` : undefined;
}

export const containsProduct = (product: Product) => (category: Category) =>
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
  const relevant = relevantCategories(product, categories, current);
  return {
    ...changeBundled(product, child => markOpenCategories(child, categories, current)),
    product_categories_availability_check: relevant.some(category => category.availableTotal),
    product_categories_active_check: relevant.some(category => category.activeTotal),
  };
}

/** A product is at home in one category and may stand in more; those that gather products decide nothing alone. */
function relevantCategories(product: Product, categories: readonly Category[], current?: Category): Category[] {
  const home = categories.find(({ category_id }) => category_id === product.category_id);
  if (home?.availableTotal && home.activeTotal) return [home];
  const listedIds = new Set(product.categories?.map(({ category_id }) => category_id));
  const candidates = categories.filter(category => {
    const { category_id, promoCategory, check_promo_category_products_availability: isCollection } = category;
    if (category === home || (category_id === current?.category_id && !promoCategory)) return true;
    return listedIds.has(category_id) && !(promoCategory && isCollection);
  });
  return candidates.length || !current ? candidates : [current];
}

/** Some products are delivered to a part of the store's areas only. */
export function markDeliveryArea<P extends Product>(
  product: P,
  orderType: OrderType | null,
  address: Address | null,
  areas: readonly DeliveryArea[] | null,
): P {
  if (!(orderType === 'delivery' || orderType === null) || !address || !areas?.length) return product;
  const productAreas = product.validProductDeliveryAreas?.map(area => `${area.timestamp}`);
  const addressAreas = areas.filter(area => area.status).map(area => `${area.timestamp}`);
  return {
    ...product,
    notValidDeliveryArea: !!productAreas?.length && !addressAreas.some(area => productAreas.includes(area)),
  };
}
