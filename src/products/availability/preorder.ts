import { omit } from 'es-toolkit';
import type { Category } from '../../core/records/catalog';
import type { PreorderDate } from '../../core/records/delivery';
import type { Product } from '../../core/records/product';
import type { Store } from '../../core/records/store';
import { timeZoneOf } from '../../core/time-zone';
import { isAfterToday } from '../../ui/dates/dates';
import { markNeedsEdit } from '../cart-lines/needs-edit';
import { changeBundled } from '../options/change-choices';
import { containsProduct } from './availability';

/** Checks whether the category lists products that are available by preorder only. */
export const isPreorderCategory = ({ promoCategory, tags }: Category): boolean =>
  !!promoCategory && !!tags?.availableForPreorder;

/** Checks that a preorder category is open, so that its products can be preordered. */
export const isOpenPreorderCategory = (category: Category): boolean =>
  isPreorderCategory(category) && !!category.availableTotal && !!category.activeTotal;

/** Checks that a product becomes available on a later day for which the store already takes preorders. */
export function startsLater(product: Product, store?: Store | null): boolean {
  const { availableTotal, activePeriod, availablePeriod, tags } = product;
  if (availableTotal || activePeriod || availablePeriod || tags?.availableForPreorder) return false;
  const hasStart = product.availableInitializationActive && product.availableInitializationTime;
  const isInStock = !product.preorder_availability_stock_enabled || Number(product.preorder_availability_stock) > 0;
  return !!hasStart && isInStock && acceptsLaterDays(store);
}

/**
 * Checks whether the store takes preorders for a later day. `preorderDaysAhead` of 1 means preorders for today only.
 */
function acceptsLaterDays(store?: Store | null): boolean {
  const { preorderActive, preorderDaysStart, preorderDaysAhead } = store ?? {};
  return !!preorderActive && (Number(preorderDaysStart) > 0 || Number(preorderDaysAhead) > 1);
}

export interface PreorderContext {
  now: Date;
  /** Result of `selectStoreForProducts`, because guests at a table can't preorder. */
  store: Store;
  selectedPreorderDate: Pick<PreorderDate, 'date' | 'hour'> | null;
  /** Categories including their products. */
  categories: readonly Category[];
}

/**
 * Makes a product and the products in its bundle available if the chosen preorder time allows it. Also sets the preorder
 * tags.
 */
export function withPreorder<P extends Product>(line: P, context: PreorderContext): P {
  const { store, categories, selectedPreorderDate: preorderTime } = context;
  const product: P = {
    // Leaves out available parts: a former call may have made them available.
    ...changeBundled(line, part => (part.availableTotal ? part : markNeedsEdit(withPreorder(part, context)))),
    // A line of a previous order still has the preorder tags of the day on which it was ordered.
    hideAvailableForPreorderTag: false,
    tags: line.tags && omit(line.tags, ['initializationActivePreorder']),
  };
  if (!store.preorderActive) return product;

  if (product.tags?.availableForPreorder) {
    const preorderCategories = categories.filter(isOpenPreorderCategory);
    const isInPreorderCategory = preorderCategories.some(containsProduct(product));
    if (!product.availableTotal && isInPreorderCategory && isTimeChosen(preorderTime)) {
      return { ...product, availableTotal: true, avpc: null, hideAvailableForPreorderTag: false };
    }
    const needsNoPreorder = product.availableTotal && preorderCategories.length;
    const hidesTag = needsNoPreorder || (!isInPreorderCategory && categories.some(category => !category.promoCategory));
    return hidesTag ? { ...product, hideAvailableForPreorderTag: true } : product;
  }

  const {
    product_categories_availability_check: isCategoryAvailable,
    product_categories_active_check: isCategoryActive,
  } = product;
  if (!isCategoryAvailable || !isCategoryActive || !startsLater(product, store) || categories.every(isPreorderCategory))
    return product;
  return {
    ...product,
    tags: { ...product.tags, initializationActivePreorder: true },
    availableTotal: isForLaterDay(context) || product.availableTotal,
  };
}

/** Sets `onlyForPreorder` on a cart line and its bundled products if they need a preorder time. */
export function markOnlyForPreorder<P extends Product>(product: P, context: PreorderContext): P {
  if (!context.store.preorderActive || isTimeChosen(context.selectedPreorderDate)) return product;
  return {
    ...changeBundled(product, child => markOnlyForPreorder(child, context)),
    onlyForPreorder: !!product.activeTotal && !!preorderQuestion(product, context),
  };
}

/** If the product is available by preorder only, returns the question whether the customer wants to preorder. */
export function preorderQuestion(product: Product, context: PreorderContext): string | undefined {
  const { store, selectedPreorderDate: preorderTime, categories } = context;
  if (!store.preorderActive || product.availableTotal) return undefined;
  const productCategories = categories.filter(containsProduct(product));
  if (product.tags?.availableForPreorder) {
    return !isTimeChosen(preorderTime) && productCategories.some(isOpenPreorderCategory)
      ? 'product-details.this-product-is-available-only-for-preorder-do-you-want-to-enable-preorder-mode'
      : undefined;
  }
  const isInOpenCategory = productCategories.some(
    category => category.availableTotal && category.activeTotal && !isPreorderCategory(category),
  );
  return isInOpenCategory && startsLater(product, store) && !isForLaterDay(context)
    ? 'product-details.this-product-is-available-only-for-preorder-after-tommorow'
    : undefined;
}

const isForLaterDay = ({ selectedPreorderDate, store, now }: PreorderContext) =>
  isAfterToday(selectedPreorderDate, timeZoneOf(store), now);

const isTimeChosen = (preorderTime: PreorderContext['selectedPreorderDate']) =>
  !!preorderTime?.date && !!preorderTime.hour;
