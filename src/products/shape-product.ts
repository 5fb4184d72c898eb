import type { Category, CustomerPricelistEntry } from '../core/records/catalog';
import type { GroupApp } from '../core/records/group';
import type { PointsRule } from '../core/records/loyalty';
import type { DescriptionChoices, Product } from '../core/records/product';
import type { Store } from '../core/records/store';
import { markOpenCategories } from './availability/availability';
import { isPreorderCategory, isOpenPreorderCategory, startsLater } from './availability/preorder';
import { pointsFor, shownPointsRule } from './prices/points';
import { customerPrices, scheduledPrices } from './prices/prices';

/** Store, customer and time for which products are shown. */
export interface Audience {
  store: Store;
  group?: GroupApp | null;
  customerPricelist?: CustomerPricelistEntry[] | null;
  /** True if the customer sees no prices. */
  zeroPrices?: boolean;
  now?: number | Date;
}

/** Returns a function that prepares a fetched product for display in a category. */
export function productShaper(catalog: Category[], audience: Audience) {
  const { store, group } = audience;
  const shownRule = shownPointsRule(group, store);
  const promoCategoryIds = new Set(catalog.filter(({ promo }) => promo).map(({ category_id }) => category_id));
  const preorderProductIds = new Set(
    catalog
      .filter(isOpenPreorderCategory)
      .flatMap(category => category.products ?? [])
      .filter(product => product.activeTotal && !product.hidden && !product.showOnlyInQRCatalog)
      .map(product => product.product_id),
  );

  return (fetchedProduct: Product, category: Category): Product => {
    const product = markOpenCategories(fetchedProduct, catalog, [category]);
    const prices = currentPrices(product, audience);
    const isPromotional = product.promo || promoCategoryIds.has(product.category_id ?? '');
    const pointsRule = isPromotional ? undefined : shownRule;
    return {
      ...product,
      ...prices,
      // Calculates the points from the current prices, not from the fetched ones.
      ...pointsOf({ ...product, ...prices }, pointsRule),
      ...previewsWithPoints(product, pointsRule, audience.zeroPrices),
      ...preorderFields(product, category, store, preorderProductIds),
      subCategoryId: subCategoryIn(category, product),
    };
  };
}

const noPrices = {
  ...{ price: null, price_takeaway: null, price_dinein: null, price_alt_dinein: null, specialPrice: null },
  ...{ initial_price: null, initial_price_takeaway: null, initial_price_dinein: null, initial_price_alt_dinein: null },
};

function currentPrices(product: Product, { store, customerPricelist, zeroPrices, now }: Audience): Partial<Product> {
  if (zeroPrices) return noPrices;
  return {
    // Scheduled prices have the currency sign of the store, like the fetched prices. Customers' own prices always have
    // a euro sign.
    ...scheduledPrices(product, store, { sign: store.currencySymbol || '€', now }),
    ...customerPrices(product, customerPricelist, store, '€'),
  };
}

const pointsOf = (product: Product, rule?: PointsRule): Partial<Product> => ({
  points_to_earn: pointsFor(product.price, rule),
  points_to_earn_takeaway: pointsFor(product.price_takeaway, rule),
  points_to_earn_dinein: pointsFor(product.price_dinein, rule),
  points_to_earn_alt_dinein: pointsFor(product.price_alt_dinein, rule),
});

export const previewFields = [
  'showOptionInDescriptionObject',
  'showOptionInDescriptionObject_takeaway',
  'showOptionInDescriptionObject_dinein',
  'showOptionInDescriptionObject_alt_dinein',
] as const;

/**
 * Returns the choices that the product's row in the menu lists, each with its price and the points that it earns. If
 * the customer may not see prices, returns only the titles.
 */
function previewsWithPoints(product: Product, rule?: PointsRule, zeroPrices?: boolean): Partial<Product> {
  const applicableRule = product.gift ? undefined : rule;
  const preview = (list: DescriptionChoices): DescriptionChoices => ({
    ...list,
    choices: list.choices?.map(({ title, price }) =>
      zeroPrices ? { title } : { title, price, points: pointsFor(price, applicableRule) },
    ),
  });
  return Object.fromEntries(
    previewFields.flatMap(field => {
      const list = product[field];
      return list ? [[field, preview(list)]] : [];
    }),
  );
}

const subCategoryIn = (category: Category, { subCategoryId }: Product) =>
  category.subCategoriesActive &&
  category.subCategories?.some(subCategory => subCategory.subCategoryId === subCategoryId)
    ? subCategoryId
    : null;

/** Makes a product available if it can be preordered. Otherwise hides its preorder tag if the tag would mislead. */
function preorderFields(
  product: Product,
  category: Category,
  store: Store,
  preorderProductIds: Set<string>,
): Partial<Product> {
  const { tags, availableTotal, product_id } = product;
  if (!tags?.availableForPreorder) {
    const isCategoryOpen = product.product_categories_active_check && product.product_categories_availability_check;
    if (!isCategoryOpen || isPreorderCategory(category) || !startsLater(product, store)) return {};
    return { availableTotal: true, tags: { ...tags, initializationActivePreorder: true } };
  }
  if (!availableTotal && store.preorderActive && isOpenPreorderCategory(category)) {
    return { availableTotal: true, avpc: null, hideAvailableForPreorderTag: false };
  }
  // On an available product, the preorder tag misleads, except in preorder categories. On an unavailable product, the
  // tag misleads if no open category offers the preorder.
  const isTagMisleading = availableTotal
    ? !isPreorderCategory(category)
    : !category.promoCategory && !preorderProductIds.has(product_id);
  return isTagMisleading ? { hideAvailableForPreorderTag: true } : {};
}
