import type { Address, DeliveryArea } from '../../core/records/address';
import type { Category } from '../../core/records/catalog';
import type { OrderType } from '../../core/records/delivery';
import type { Availability, Product } from '../../core/records/product';
import { changeBundled } from '../options/change-choices';

/** Checks that a product, option or choice is on the menu and can be ordered now. */
export function isAvailable({ activeTotal, availableTotal, active, available }: Availability): boolean {
  const hasTotals = [activeTotal, availableTotal].every(flag => (flag ?? 'null') !== 'null');
  return hasTotals ? !!activeTotal && !!availableTotal : !!active && !!available;
}

/** Checks that a product and at least one of its categories can be ordered now. */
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

type OrderTypeFlags = Partial<Pick<Product, Method | 'hideOtherDeliveryMethods'>>;

const methodsOf = (product: OrderTypeFlags) => methods.filter(method => product[method]);

/**
 * Checks whether the product is offered for this order type. A product without order types of its own is offered for
 * all.
 */
export function isAvailableFor(product: OrderTypeFlags, orderType: OrderType | null): boolean {
  const method = orderType && methodByOrderType[orderType];
  const offeredMethods = methodsOf(product);
  return !method || !offeredMethods.length || offeredMethods.includes(method);
}

export const isVisibleFor = (product: OrderTypeFlags, orderType: OrderType | null): boolean =>
  !product.hideOtherDeliveryMethods || isAvailableFor(product, orderType);

const onlyForTexts: Record<string, string> = {
  pickup: 'only-for-pick-up',
  delivery: 'only-for-delivery',
  dinein: 'only-for-dinein',
  'delivery dinein': 'only-for-delivery-and-dinein',
  'delivery pickup': 'only-for-delivery-and-takeaway',
  'pickup dinein': 'only-for-takeaway-and-dinein',
};

/** Returns the translation key of a text such as "only for delivery" if only the order type prevents an order. */
export function wrongOrderTypeKey(product: Product, orderType: OrderType | null): string | undefined {
  if (!product.activeTotal || !isOrderable(product)) return undefined;
  const method = orderType && methodByOrderType[orderType];
  const isOtherMethod = method ? !product[method] : product.hideOtherDeliveryMethods;
  const key = onlyForTexts[methodsOf(product).join(' ')];
  return isOtherMethod && key ? `product-details.${key}` : undefined;
}

export const containsProduct = (product: Product) => (category: Category) =>
  !!category.products?.some(({ product_id }) => product_id === product.product_id);

/**
 * Sets two flags on the product and on each product in its bundles: whether one of its categories is open now, and
 * whether one is on the menu. `shownIn` contains the category in which the customer sees the product, by default all
 * categories that contain it.
 */
export function markOpenCategories<P extends Product>(
  product: P,
  categories: readonly Category[],
  shownIn = categories.filter(containsProduct(product)),
): P {
  const categoriesToCheck = relevantCategories(product, categories, shownIn);
  return {
    ...changeBundled(product, child => markOpenCategories(child, categories)),
    product_categories_availability_check: categoriesToCheck.some(category => category.availableTotal),
    product_categories_active_check: categoriesToCheck.some(category => category.activeTotal),
  };
}

/**
 * Returns the categories that decide whether a product is on the menu and can be ordered. If the product's main
 * category is on the menu and open, returns only this category. Otherwise returns all categories that contain the
 * product, except promotional ones that merely repeat products of other categories.
 */
function relevantCategories(product: Product, categories: readonly Category[], shownIn: Category[]): Category[] {
  const mainCategory = categories.find(({ category_id }) => category_id === product.category_id);
  if (mainCategory?.availableTotal && mainCategory.activeTotal) return [mainCategory];
  const listedIds = new Set(product.categories?.map(({ category_id }) => category_id));
  const candidates = categories.filter(category => {
    const { category_id, promoCategory, check_promo_category_products_availability: isCollection } = category;
    if (category === mainCategory || (shownIn.includes(category) && !promoCategory)) return true;
    return listedIds.has(category_id) && !(promoCategory && isCollection);
  });
  return candidates.length ? candidates : shownIn;
}

/** Sets `notValidDeliveryArea` if the product has delivery areas of its own and none of them contains the address. */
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
