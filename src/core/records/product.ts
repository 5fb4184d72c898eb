import type { DeliveryArea } from './address';
import type { Category, CategoryPromotion } from './catalog';
import type { Amount, Numeric, Timestamp } from './scalars';
import type { Schedule } from './store';
import type { TextsByLanguage } from './texts';

/**
 * A product wherever it stands: in the catalog, open in its details, inside a bundle or in the cart.
 * The catalog gives prices as display texts ("3.50€"), the details as numbers or decimal texts.
 */
export interface Product extends Offered, Prices, Stock, Bags {
  product_id: string;
  /** The store that sells it. */
  store_id?: string;
  name?: string;
  /** Text with markup. */
  description?: string;
  original_description?: string;
  /** The home category; this copy may stand in another one. */
  category_id?: string;
  /** Every category in which the product stands. */
  categories?: { category_id: string }[];
  category?: Pick<Category, 'category_id' | 'name' | 'promo'>;
  subCategoryId?: string | null;
  position?: number;
  highlighted?: boolean;
  hidden?: boolean;
  showInDevMode?: boolean;
  showOnlyInQRCatalog?: boolean;
  product_link?: string;
  migration_product_id?: string;
  disclaimer?: { translations?: TextsByLanguage };
  tags?: ProductTags;
  image?: ProductImage;
  squareImageDesign?: boolean;
  noSquareImageDesignOnCatalog?: boolean;
  fullWidthSquareImage?: boolean;
  /** Minutes that a booked service takes. */
  service_duration_min?: Numeric;

  /** Lines under the description, by delivery method. */
  showOptionInDescription?: string[];
  showOptionInDescription_takeaway?: string[];
  showOptionInDescription_dinein?: string[];
  showOptionInDescriptionObject?: DescriptionChoices;
  showOptionInDescriptionObject_takeaway?: DescriptionChoices;
  showOptionInDescriptionObject_dinein?: DescriptionChoices;
  showOptionInDescriptionObject_alt_dinein?: DescriptionChoices;

  specialPrice?: Amount | null;
  specialPriceTotal?: Amount | null;
  /** Struck through beside a reduced price. */
  initial_price?: Amount | null;
  initial_price_takeaway?: Amount | null;
  initial_price_dinein?: Amount | null;
  initial_price_alt_dinein?: Amount | null;
  /** Shown where the method has no price. */
  virtual_price?: string;
  virtual_price_takeaway?: string;
  virtual_price_dinein?: string;
  virtual_price_alt_dinein?: string;
  /** Shown instead of the price. */
  virtual_override_price?: string;
  virtual_override_price_takeaway?: string;
  virtual_override_price_dinein?: string;
  virtual_override_price_alt_dinein?: string;
  priceScheduleActive?: boolean;
  priceSchedule?: Schedule;
  takeAwayPriceScheduleActive?: boolean;
  takeAwayPriceSchedule?: Schedule;
  dineInPriceScheduleActive?: boolean;
  dineInPriceSchedule?: Schedule;
  altDineInPriceScheduleActive?: boolean;
  altDineInPriceSchedule?: Schedule;

  promo?: boolean;
  promo_onlydelivery?: boolean;
  promo_onlytakeaway?: boolean;
  promo_onlydinein?: boolean;
  promotions?: CategoryPromotion[] | null;
  promotionDescription?: string;
  pointsSystemException?: boolean;
  pointsSystemScheduleActive?: boolean;
  /** Multiplies the points. */
  pointsSystemWeight?: number;

  /** Why, or until when, it cannot be ordered. */
  avpc?: string | null;
  activePeriod?: boolean;
  availablePeriod?: boolean;
  availableInitializationActive?: boolean;
  availableInitializationTime?: Timestamp;
  /** Offered only for the methods whose flag it carries. */
  hideOtherDeliveryMethods?: boolean;
  delivery?: boolean;
  pickup?: boolean;
  dinein?: boolean;
  /** The areas that are served, all without a list. */
  validProductDeliveryAreas?: Pick<DeliveryArea, 'timestamp'>[];
  not_available_for_this_vat?: boolean;

  quantity?: number;
  disable_qty?: boolean;
  /** Sold in steps of a unit, such as half a kilo. */
  enable_quantity_step?: boolean;
  quantity_step?: Numeric;
  quantity_step_kind?: string;
  min_quantity?: Numeric;
  max_quantity?: Numeric;
  maxQuantityInCart?: Numeric;
  /** The quantity follows the chosen choices. */
  quantityOnlyFromChoices?: boolean;
  do_not_include_in_min_order?: boolean;
  /** Delivery charge where it is ordered alone. */
  extra_delivery_charge?: Amount;

  options?: ProductOption[];
  /**
   * The field for comments is one, too. With exactly one, cards put the product into the cart at once; all others open it.
   */
  num_of_options?: number;
  must_select_something?: boolean;
  /** Composed one option at a time. */
  option_stepper?: boolean;
  hideCommentsOption?: boolean;
  /** The options are priced as a whole, `parent_discount` percent off the cheapest or off all. */
  free_parent_option?: boolean;
  allOptionsParentDiscount?: boolean;
  parent_discount?: Numeric;
  bundle?: boolean;
  bundle_options?: BundleOptions;

  /** What the app works out for a product that it shows. */
  hideAvailableForPreorderTag?: boolean;
  product_categories_availability_check?: boolean;
  product_categories_active_check?: boolean;
  points_to_earn?: number | null;
  points_to_earn_takeaway?: number | null;
  points_to_earn_dinein?: number | null;
  points_to_earn_alt_dinein?: number | null;
  productTotal?: string;
  plasticWrapperTaxPrice?: number;
  productIncludedInCart?: CartProduct;
  noImageProduct?: boolean;
  needsEdit?: boolean;
  onlyForPreorder?: boolean;
  notValidDeliveryArea?: boolean;
  notValidMaxQuantity?: boolean;

  selectedProductId?: string;
  cart_id?: string | null;
  gift?: boolean;
  /** A booked service that its coupon makes free. */
  includedInPromotion?: boolean;
  giftFromCalculateFinalPrice?: boolean;
  product_coupon_timestamp?: Timestamp | null;
  gift_product_coupon_timestamp?: Timestamp | null;
  points?: number;
  recommendation_appeared?: boolean;
}

/** A product open in one view, which has a fresh key for it. */
export interface SelectedProduct extends Product {
  selectedProductId: string;
}

/** A line of the cart; its key is the time at which it was made. */
export interface CartProduct extends Product {
  cart_id: string;
}

export interface ProductOption extends Offered {
  option_id: string;
  /** Key across products. */
  product_id_option_id?: string;
  title?: string;
  description?: string;
  type?: 'radio' | 'checkbox' | 'field';
  /** "comments" marks the field for the customer's wishes. */
  template?: string;
  default?: boolean;
  bundle?: boolean;
  bundle_options?: BundleOptions;
  choices?: OptionChoice[];
  /** What the customer typed into a field. */
  text?: string;

  is_require?: boolean;
  minChoices?: Numeric;
  maxChoices?: Numeric;
  /** "0" means none. */
  freeChoices?: Numeric;
  freeChoicesBySelectionOrder?: boolean;
  freeChoicesByPosition?: boolean;
  freeChoicesbyPriceSkipZeros?: boolean;
  /** Chosen units, as far as they count as free or as needed, and all of them. */
  optionData?: { freeChoices?: number; minChoices?: number; maxChoices?: number };
  /** The chosen choice's price replaces the product's. */
  changesBasePrice?: boolean;
  option_total_price?: number;
  option_parent_total_price?: Amount;
  parent_free?: boolean;

  dependenciesVariable?: OptionDependency[];
  /** The conditions hold. */
  showDependent?: boolean;
  /** Hidden, not greyed out, while they fail. */
  dependentHidden?: boolean;

  /** Ingredients that are ticked from the start and may be left out. */
  reverseChoices?: boolean;
  /** `choice_id`s chosen from the start. */
  preselectedChoices?: string[];
  allPreselectedLabel?: string;
  choicesComment?: string;
  alwaysShowChoicesQuantity?: boolean;
  /** Left out of summaries. */
  doNotPrint?: boolean;
  promo?: boolean;
  /** Offered for take-away only. */
  pickup?: boolean;
  tags?: ProductTags;
  image?: ProductImage;

  always_open?: boolean;
  always_split_columns?: boolean;
  autoOpenOption?: boolean;
  optionOpened?: boolean;
  quantityInChoices?: boolean;
  inputQuantityInChoices?: boolean;
  showSumChoicesWeight?: boolean;
  productQuantityChangeChoices?: boolean;
  /** Its choices may be packs of the product. */
  rdc_migrated?: boolean;

  num_of_choices?: number;
  new_template_from_cloning?: boolean;
  template_id_option_id?: string;
}

export interface OptionChoice extends Offered, Prices, Bags {
  choice_id: string;
  /** Key across options. */
  option_id_choice_id: string;
  title?: string;
  /** Stands for the title in summaries. */
  printLabel?: string;
  doNotPrint?: boolean;
  /** Chosen. */
  is_preselected?: boolean;
  selected_timestamp?: string;
  specialPrice?: Amount | null;
  /** The price as shown beside the choice. */
  choicePriceComment?: string;
  quantity?: number;
  /** 1 where it is empty or 0. */
  quantityInChoicesStep?: Numeric;
  quantityInChoicesKind?: string;
  max_quantity?: Numeric;
  isFree?: boolean;
  freeQuantity?: number;
  points?: number | null;
  promo?: boolean;
  tags?: ProductTags;
  hideAvailableForPreorderTag?: boolean;
  image?: ProductImage;
  /** Options shown while this is chosen, and while it is not. */
  dependentOptions?: DependentOption[];
  dependenciesWhenNotPreselected?: DependentOption[];
  /** Product units for each chosen unit. */
  productQuantityMultiplier?: Numeric;

  bundle?: boolean;
  bundled_with_product_id?: string;
  bundled_product?: Product | null;
  bundled_product_category?: Pick<Category, 'category_id' | 'name'>;
  bundle_options?: BundleOptions;
  /** Of the product that owns the option. */
  product_id?: string;
  category_id?: string;

  template?: string;
  type?: string;
  option_template_id_choice_id?: string;
  status?: string;
}

/** Whether something is offered now. The totals count; where one is missing, or the text "null", the plain pair does. */
export interface Offered {
  activeTotal?: boolean | 'null' | null;
  availableTotal?: boolean | 'null' | null;
  active?: boolean;
  available?: boolean;
}

/** Delivery, take-away, dine-in, and dine-in at a table with prices of its own. */
export interface Prices {
  price?: Amount | null;
  price_takeaway?: Amount | null;
  price_dinein?: Amount | null;
  price_alt_dinein?: Amount | null;
}

export interface Stock {
  availability_stock_enabled?: boolean;
  availability_stock?: Numeric;
  preorder_availability_stock_enabled?: boolean;
  preorder_availability_stock?: Numeric;
}

/** Bags and wrappers that one unit needs; customers pay a tax on them. */
export interface Bags {
  plasticBugTax?: boolean;
  plasticBugTaxWeight?: Numeric;
  separatePlasticBag?: boolean;
  plasticWrapperTax?: boolean;
  plasticWrapperTaxWeight?: Numeric;
}

type CustomTag = `custom_tag_${1 | 2 | 3 | 4 | 5 | 6 | 7 | 8 | 9 | 10}`;

export type ProductTag =
  | 'new'
  | 'veg'
  | 'fasting'
  | 'gloutenfree'
  | 'spicy'
  | 'lactosefree'
  | 'frozen'
  | 'vegan'
  | 'deal'
  | 'popular'
  | CustomTag;

export type ProductTags = Partial<
  Record<ProductTag | 'availableForPreorder' | 'initializationActivePreorder', boolean>
>;

/** Pictures for the browser ("true") and for the phone app ("false"), by ratio. */
export type ProductImage = Partial<Record<'true' | 'false', Partial<Record<'4x3' | '16x9', Picture>>>>;

export interface Picture {
  path: string;
  /** File extension with its dot. */
  type?: string;
}

export interface DescriptionChoices {
  choices?: { title?: string; price?: Amount; points?: number | null }[];
}

export interface DependentOption {
  option_id: string;
  product_id_option_id?: string;
}

/** One condition on a dependent option. */
export interface OptionDependency {
  /** Holds while the choice is chosen, or else while it is not. */
  when_is_preselected: boolean;
  option_id: string;
  optionTitle?: string;
  choiceTitle?: string;
  choice_id: string;
  option_id_choice_id: string;
}

/** Settings of a bundle: on the product, on its bundle options and on their choices. */
export interface BundleOptions {
  ignore_only_bundled_products_prices?: boolean;
  ignore_option_prices?: boolean;
  ignored_option_prices_array?: IgnoredOptionPrices[];
  preselectedQuantityZero?: boolean;
  /** The choices are the products of these categories. */
  load_category_choice_products?: boolean;
  choiceCategoriesProducts?: { category_id: string; productsExceptions?: string[] }[];
  selectBundledProductInstant?: boolean;
  /** Listed as they come, not by category. */
  displayBundledProductsByPosition?: boolean;
  do_not_show_bundle_products_category_names?: boolean;
  preselected_option_choices_array?: ForcedChoices[];
  ignore_bundled_product_price?: boolean;
  override_product_prices?: Prices;
  optionsExceptions?: OptionException[];
  ignore_bundled_product_image?: boolean;
  enable_bundle_product_quantity?: boolean;
  lock_bundle_product_quantity?: boolean;
  bundled_product_preselected_quantity?: Numeric;
  /** The quantity grows by the packs that the product offers as a choice. */
  bundleProductQuantityMultiplierFromChoices?: boolean;
}

export interface IgnoredOptionPrices {
  product_id_option_id: string;
  ignore_all_choices_prices?: boolean;
  choices?: { option_id_choice_id: string }[];
}

export interface ForcedChoices {
  product_id_option_id: string;
  is_require?: boolean;
  choices?: { option_id_choice_id: string }[];
}

export interface OptionException {
  product_id_option_id: string;
  hide?: boolean;
  choices?: { option_id_choice_id: string; hide?: boolean }[];
  override_load_categories_choice_product_exceptions?: { product_id: string; exception?: boolean }[];
}

/** What the check of one option found. */
export interface OptionValidation {
  option_id: string;
  /** For an option of a bundled product: where that product stands, and its name. */
  bundle_option_id: string | null;
  choice_id: string | null;
  productName: string | null;
  product_id: string;
  selectedProductId: string;
  valid: boolean;
  errorMessages: string[] | null;
  optionToOpen: boolean;
}
