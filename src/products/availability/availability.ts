import type { OrderType } from '../../core/records/delivery';
import type { Address, DeliveryArea } from '../../core/records/address';
import type { Category } from '../../core/records/catalog';
import type { Product } from '../../core/records/product';
import { isOffered } from './offered';
import { changeBundled } from '../options/choices';

/** Marks what can no longer be had, so that the customer chooses again, in bundled products, too. */
export function markNeedsEdit<P extends Product>(product: P): P {
  return { ...changeBundled(product, markNeedsEdit), needsEdit: !product.gift && hasLostSomething(product) };
}

const hasLostSomething = (product: Product): boolean =>
  !isOffered(product) ||
  !!product.options?.some(option =>
    option.choices?.some(
      choice =>
        choice.is_preselected &&
        [option, choice, choice.bundle && choice.bundled_product].some(record => record && !isOffered(record)),
    ),
  );

/** A product can be had while its own category is open, or else another one in which it stands. */
export function markOpenCategories<P extends Product>(product: P, categories: readonly Category[]): P {
  const { category_id, categories: places } = product;
  const home = categories.filter(category => category.category_id === category_id);
  const others = categories.filter(
    category =>
      places?.some(place => place.category_id === category.category_id) &&
      !(category.promoCategory && category.check_promo_category_products_availability),
  );
  const isOpenAtHome = home.some(category => category.availableTotal && category.activeTotal);
  const deciding = isOpenAtHome || !places?.length ? home : others;
  return {
    ...changeBundled(product, child => markOpenCategories(child, categories)),
    product_categories_availability_check: deciding.some(category => category.availableTotal),
    product_categories_active_check: deciding.some(category => category.activeTotal),
  };
}

/** Some products are delivered to a part of the store's areas only. */
export function markDeliveryArea<P extends Product>(
  product: P,
  kind: OrderType | null,
  address: Address | null,
  areas: readonly DeliveryArea[] | null,
): P {
  if (!(kind === 'delivery' || kind === null) || !address || !areas?.length) return product;
  const served = product.validProductDeliveryAreas?.map(area => `${area.timestamp}`);
  const serving = areas.filter(area => area.status).map(area => `${area.timestamp}`);
  return { ...product, notValidDeliveryArea: !!served?.length && !serving.some(area => served.includes(area)) };
}
