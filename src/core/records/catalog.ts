import type { ApiResult } from './api-result';
import type { CartProduct, Product, ProductTags } from './product';
import type { Amount } from './scalars';
import type { CatalogBackground } from './store';
import type { TextsByLanguage } from './texts';

/** The catalog of one store in one language. */
export interface CatalogFile extends ApiResult {
  catalog?: Category[];
  /** Missing or empty if the store doesn't group its categories. */
  hyper_categories?: HyperCategory[];
}

export interface Category {
  category_id: string;
  name?: string;
  description?: string;
  hyper_category_id?: string;
  activeTotal?: boolean;
  /** True if products of the category can be ordered now. */
  availableTotal?: boolean;
  /** Text about the category's availability, such as the reason why it can't be ordered. */
  avpc?: string | null;
  hidden?: boolean;
  showInDevMode?: boolean;
  showOnlyInQRCatalog?: boolean;
  ios_hide_category?: boolean;
  promo?: boolean;
  /** True if the category shows products that belong to other categories. */
  promoCategory?: boolean;
  check_promo_category_products_availability?: boolean;
  tags?: ProductTags;
  promotions?: CategoryPromotion[] | null;
  hideCategoryPromotions?: boolean;
  subCategoriesActive?: boolean;
  subCategories?: SubCategory[];
  marketCardsDesign?: boolean;
  cardsDesign?: boolean;
  sliderDesign?: boolean;
  sliderDesignOnlyImage?: boolean;
  quenvo_category_icon?: string;
  catalogBackgroundImg?: CatalogBackground;
  catalogCategoryAnimationImages?: CategoryAnimationImage[];
  recommendedProductsCategoryTitle?: { translations?: TextsByLanguage };
  /** Null while the server has not published the products of the category yet. */
  products?: Product[] | null;
}

export interface SubCategory {
  subCategoryId: string;
  name?: string;
}

export interface CategoryPromotion {
  id: string;
  description?: string;
  /** True if the promotion is only for selected customers. */
  exclusiveMobilesActive?: boolean;
}

export interface CategoryAnimationImage {
  position: 'browserLeft' | 'browserRight' | 'mobileCategory';
  /** Name of the animation with which the picture appears. */
  animation?: string;
  fileName: string;
}

/** A group of categories. */
export interface HyperCategory {
  /** "others" contains all categories that belong to no other hyper category. */
  hyper_category_id: string;
  name?: string;
  quenvo_hyper_category_icon?: string;
  num_of_categories?: number;
}

/** Individual price of a product for one customer. Dine-in orders use the normal price. */
export interface CustomerPricelistEntry {
  product_id: string;
  price?: Amount;
  price_takeaway?: Amount;
}

export interface FavoriteProduct {
  product_id: string;
  store_id: string;
  customer_id?: string;
  /** Company for which the customer added the favourite. */
  migration_customer_id?: string | null;
}

/** Previous order that the customer can repeat. */
export interface PreviousOrder {
  order_id: string;
  store_id: string;
  products: CartProduct[];
}
