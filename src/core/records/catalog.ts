import type { ApiResult } from './api-result';
import type { CartProduct, Product, ProductTags } from './product';
import type { Amount } from './scalars';
import type { CatalogBackground } from './store';
import type { TextsByLanguage } from './texts';

/** The catalog of one store in one language. */
export interface CatalogFile extends ApiResult {
  catalog?: Category[];
  /** Missing or empty where the store does not group its categories. */
  hyper_categories?: HyperCategory[];
}

export interface Category {
  category_id: string;
  name?: string;
  description?: string;
  hyper_category_id?: string;
  activeTotal?: boolean;
  /** Can be ordered from now. */
  availableTotal?: boolean;
  /** Why, or until when, it cannot be ordered. */
  avpc?: string | null;
  hidden?: boolean;
  showInDevMode?: boolean;
  showOnlyInQRCatalog?: boolean;
  ios_hide_category?: boolean;
  promo?: boolean;
  /** Gathers products that are at home in other categories. */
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
  /** Null while the products of the category are still being written. */
  products?: Product[] | null;

  /** None of its products can be had with the chosen delivery method. */
  emptyCategoryForSelectedDeliveryMethod?: boolean;
}

export interface SubCategory {
  subCategoryId: string;
  name?: string;
}

export interface CategoryPromotion {
  id: string;
  description?: string;
  /** Reserved for chosen customers. */
  exclusiveMobilesActive?: boolean;
}

export interface CategoryAnimationImage {
  position: 'browserLeft' | 'browserRight' | 'mobileCategory';
  /** Name of the entrance animation. */
  animation?: string;
  fileName: string;
}

/** A group of categories. */
export interface HyperCategory {
  /** "others" gathers what belongs to no group. */
  hyper_category_id: string;
  name?: string;
  quenvo_hyper_category_icon?: string;
  num_of_categories?: number;
}

/** A product's price for one customer; dine-in has none. */
export interface CustomerPricelistEntry {
  product_id: string;
  price?: Amount;
  price_takeaway?: Amount;
}

export interface FavoriteProduct {
  product_id: string;
  store_id: string;
  customer_id?: string;
  /** The invoice identity under which the customer chose it. */
  migration_customer_id?: string | null;
}

/** An earlier order as it may be repeated. */
export interface PreviousOrder {
  order_id: string;
  store_id: string;
  products: CartProduct[];
}
