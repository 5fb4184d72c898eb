import { countBy, uniqBy } from 'es-toolkit';
import type { CatalogFile, Category, FavoriteProduct, HyperCategory } from '../core/records/catalog';
import type { Product } from '../core/records/product';
import { type Audience, productShaper } from './shape-product';

export interface CatalogAudience extends Audience {
  /** If set, only these products are shown. */
  onlyFavorites?: Pick<FavoriteProduct, 'product_id'>[] | null;
  /** True for developers, who also see products that are being tested. */
  developer?: boolean;
  iosApp?: boolean;
}

export interface ShapedCatalog {
  categories: Category[];
  /** Empty if the store doesn't use hyper-categories. */
  hyperCategories: HyperCategory[];
}

/** Converts a fetched catalog into what this customer sees, with current prices. */
export function shapeCatalog(
  { catalog = [], hyper_categories = [] }: CatalogFile,
  audience: CatalogAudience,
): ShapedCatalog {
  const { onlyFavorites, developer, iosApp } = audience;
  const isShown = ({ activeTotal, hidden, showInDevMode, showOnlyInQRCatalog }: Category | Product) =>
    !!activeTotal && !showOnlyInQRCatalog && (!hidden || (!!showInDevMode && !!developer));

  const favorites = new Set(onlyFavorites?.map(idOf));
  const keepFavorites = (products: Product[]) =>
    onlyFavorites ? uniqBy(products, idOf).filter(product => favorites.has(idOf(product))) : products;

  const shape = productShaper(catalog, audience);
  const categories = catalog
    .filter(category => isShown(category) && !(iosApp && category.ios_hide_category))
    .map(category => {
      const products = keepFavorites(category.products ?? []).map(product => shape(product, category));
      return {
        ...category,
        avpc: appliesToAllProducts(category, products) ? category.avpc : null,
        products: products.filter(product => isShown(product) && product.product_categories_active_check),
      };
    })
    .filter(category => category.products.length);

  if (hyper_categories.length) return withHyperCategories(categories, hyper_categories, catalog);
  return { categories: categories.map(withoutHiddenPromotions), hyperCategories: [] };
}

const idOf = ({ product_id }: Pick<Product, 'product_id'>) => product_id;

/**
 * Checks whether all products of a category are unavailable only at the moment and have an availability note (`avpc`),
 * such as "From 12:00". The note of the category then applies to all of them.
 */
const appliesToAllProducts = ({ availableTotal }: Category, products: Product[]): boolean =>
  !!availableTotal && products.every(product => product.available && !product.availableTotal && product.avpc);

const withoutHiddenPromotions = (category: Category): Category =>
  category.hideCategoryPromotions ? { ...category, promotions: [] } : category;

/** Removes empty hyper-categories. Collects categories without a hyper-category under "others". */
function withHyperCategories(
  categories: Category[],
  hyperCategories: HyperCategory[],
  catalog: Category[],
): ShapedCatalog {
  const usedIds = new Set(categories.map(category => category.hyper_category_id));
  const categoryCounts = countBy(catalog, category => `${category.hyper_category_id}`);
  const usedHyperCategories = hyperCategories
    .filter(({ hyper_category_id }) => usedIds.has(hyper_category_id))
    .map(category => ({ ...category, num_of_categories: categoryCounts[category.hyper_category_id] }));

  const usedHyperCategoryIds = new Set(usedHyperCategories.map(({ hyper_category_id }) => hyper_category_id));
  const otherCategories = categories.filter(({ hyper_category_id: id }) => !id || !usedHyperCategoryIds.has(id));
  if (!otherCategories.length) return { categories, hyperCategories: usedHyperCategories };
  const others = { hyper_category_id: 'others', name: 'others', num_of_categories: otherCategories.length };
  return {
    categories: categories.map(category =>
      otherCategories.includes(category) ? { ...category, hyper_category_id: others.hyper_category_id } : category,
    ),
    hyperCategories: [...usedHyperCategories, others],
  };
}
