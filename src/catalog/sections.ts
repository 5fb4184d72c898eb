import { partition } from 'es-toolkit';
import type { OrderType } from '../core/records/delivery';
import type { Category } from '../core/records/catalog';
import type { Product } from '../core/records/product';
import type { Store } from '../core/records/store';
import { fitsMethod, isOrderable } from '../products/availability/availability';

/** A category as the list shows it. */
export interface Section {
  category: Category;
  products: Product[];
  /** Sold out: they show on request. */
  unavailable: Product[];
  /** Says why there is nothing, where the category only has products for other methods. */
  notice?: string;
}

const notices: Partial<Record<OrderType, string>> = {
  delivery: 'catalog.categories.there-are-no-products-in-this-category-for-delivery',
  takeaway: 'catalog.categories.there-are-no-products-in-this-category-for-takeaway',
  dinein: 'catalog.categories.there-are-no-products-in-this-category-for-dinein',
  altdinein: 'catalog.categories.there-are-no-products-in-this-category-for-dinein',
};

/** What cannot be had now shows at once where the store wants it to; what is kept for other methods never does. */
export function sectionOf(category: Category, kind: OrderType | null, store?: Store | null): Section {
  const fitting = (category.products ?? []).filter(product => fitsMethod(product, kind));
  const notice = category.products?.length && !fitting.length && kind ? notices[kind] : undefined;
  if (store?.showAllUnavailableProducts) return { category, products: fitting, unavailable: [], notice };
  const [products, unavailable] = partition(fitting, isOrderable);
  return { category, products, unavailable, notice };
}
