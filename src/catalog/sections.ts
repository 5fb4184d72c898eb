import { partition, sortBy } from 'es-toolkit';
import type { CustomerPromotion } from '../core/records/cart';
import type { Category } from '../core/records/catalog';
import type { OrderType } from '../core/records/delivery';
import type { Product } from '../core/records/product';
import type { Store } from '../core/records/store';
import { isVisibleFor, isOrderable } from '../products/availability/availability';
import { promotionsFor } from '../products/promotions';
import { withFirstTag } from '../products/row/badges';

/** Design of a category's products: rows, two kinds of cards, or two kinds of strips that scroll sideways. */
export type Design = 'rows' | 'card' | 'market' | 'popular' | 'picture';

/** Products of a subcategory, or products without a subcategory. */
export interface ProductGroup {
  id: string;
  name?: string;
  products: Product[];
}

/** Category with the products to show. */
export interface Section {
  category: Category;
  /** Undefined if the store has set two designs at once. No products are shown then. */
  design?: Design;
  productGroups: ProductGroup[];
  /** Products that can't be ordered now, listed in a popup. */
  unavailableProducts: Product[];
  /** Translation key; set if all products are for other order types. */
  notice?: string;
}

export interface SectionContext {
  orderType: OrderType | null;
  store?: Store | null;
  customerPromotions?: CustomerPromotion[] | null;
  /** True if the menu is beside the list. */
  hasMenuBeside?: boolean;
}

const notices: Partial<Record<OrderType, string>> = {
  delivery: 'catalog.categories.there-are-no-products-in-this-category-for-delivery',
  takeaway: 'catalog.categories.there-are-no-products-in-this-category-for-takeaway',
  dinein: 'catalog.categories.there-are-no-products-in-this-category-for-dinein',
  altdinein: 'catalog.categories.there-are-no-products-in-this-category-for-dinein',
};

/** Returns the products for this order type, and a notice if all products are for other order types. */
export function productsForOrderType({ products }: Category, orderType: OrderType | null) {
  const matchingProducts = (products ?? []).filter(product => isVisibleFor(product, orderType));
  return {
    products: matchingProducts,
    notice: products?.length && !matchingProducts.length && orderType ? notices[orderType] : undefined,
  };
}

/**
 * Returns the category as the list shows it.
 * - Rows and cards contain only products for this order type. Unavailable products are listed separately, unless the
 *   store has set `showAllUnavailableProducts`.
 * - Strips contain all products, or none if every product is for another order type.
 */
export function sectionOf(
  category: Category,
  { orderType, store, customerPromotions, hasMenuBeside }: SectionContext,
): Section {
  const { category_id, promotions, products, sliderDesign } = category;
  const allProducts = products ?? [];
  const { products: matchingProducts, notice } = productsForOrderType(category, orderType);
  const [shownProducts, unavailableProducts] =
    store?.showAllUnavailableProducts || sliderDesign
      ? [matchingProducts, []]
      : partition(matchingProducts, isOrderable);
  const section: Section = {
    category: { ...category, promotions: promotionsFor([category_id], promotions, customerPromotions) },
    design: designOf(category),
    productGroups: [],
    unavailableProducts,
    notice,
  };

  switch (section.design) {
    case undefined:
      return section;
    case 'rows':
      return { ...section, productGroups: groupsOf(category, shownProducts) };
    case 'card':
    case 'market':
      return { ...section, productGroups: singleGroup(shownProducts.map(product => withFirstTag(product))) };
    default: {
      const isAvailable = ({ availableTotal }: Product) => !!availableTotal && !!category.availableTotal;
      const taggedProducts = allProducts.map(product =>
        withFirstTag(product, hasMenuBeside ? isAvailable(product) : undefined),
      );
      return { ...section, productGroups: singleGroup(matchingProducts.length ? taggedProducts : []) };
    }
  }
}

const singleGroup = (products: Product[]): ProductGroup[] => (products.length ? [{ id: 'all', products }] : []);

function designOf(category: Category): Design | undefined {
  const { marketCardsDesign, cardsDesign, sliderDesign, sliderDesignOnlyImage } = category;
  const activeDesigns: (Design | false | undefined)[] = [
    marketCardsDesign && 'market',
    cardsDesign && 'card',
    sliderDesign && (sliderDesignOnlyImage ? 'picture' : 'popular'),
  ];
  const [design = 'rows', ...others] = activeDesigns.filter(candidate => !!candidate);
  return others.length ? undefined : design;
}

/**
 * Groups products by subcategory. Products without a subcategory form the first group if the first product is one of
 * them, otherwise the last group.
 */
function groupsOf({ subCategoriesActive, subCategories }: Category, products: Product[]): ProductGroup[] {
  if (!subCategoriesActive || !subCategories?.length) return singleGroup(products);
  const sortedProducts = sortBy(products, [({ position }) => position ?? Infinity]);
  const [ungrouped, grouped] = partition(sortedProducts, ({ subCategoryId }) => !subCategoryId);
  const subcategoryGroups = subCategories.map(({ subCategoryId: id, name }) => ({
    id,
    name,
    products: grouped.filter(({ subCategoryId }) => subCategoryId === id),
  }));
  const others = { id: 'others', products: ungrouped };
  const productGroups = sortedProducts[0]?.subCategoryId
    ? [...subcategoryGroups, others]
    : [others, ...subcategoryGroups];
  return productGroups.filter(group => group.products.length);
}
