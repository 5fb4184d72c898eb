import type { DeliveryArea } from './address';
import type { Category, CategoryPromotion } from './catalog';
import type { Amount, Numeric, Timestamp } from './scalars';
import type { Schedule } from './store';
import type { TextsByLanguage } from './texts';

/**
 * Product in the catalog, in its details, in a bundle or in the cart. Prices are formatted texts in the catalog
 * ("3.50€"), and numbers or decimal texts in the details.
 */
export interface Product extends Availability, Prices, Stock, Bags {
  product_id: string;
  /** Id of the store that sells the product. `undefined` in the catalog. */
  store_id?: string;
  name?: string;
  /** Text with HTML tags. */
  description?: string;
  original_description?: string;
  /** Main category. The product may also be listed in other categories. */
  category_id?: string;
  /** All categories that list the product. */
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

  /** Short texts about the options, shown after the description. There is one field for each order type. */
  showOptionInDescription?: string[];
  showOptionInDescription_takeaway?: string[];
  showOptionInDescription_dinein?: string[];
  showOptionInDescriptionObject?: DescriptionChoices;
  showOptionInDescriptionObject_takeaway?: DescriptionChoices;
  showOptionInDescriptionObject_dinein?: DescriptionChoices;
  showOptionInDescriptionObject_alt_dinein?: DescriptionChoices;

  specialPrice?: Amount | null;
  specialPriceTotal?: Amount | null;
  /** Price before a reduction, shown struck through. */
  initial_price?: Amount | null;
  initial_price_takeaway?: Amount | null;
  initial_price_dinein?: Amount | null;
  initial_price_alt_dinein?: Amount | null;
  /** Texts that are shown if there is no price for the delivery method. */
  virtual_price?: string;
  virtual_price_takeaway?: string;
  virtual_price_dinein?: string;
  virtual_price_alt_dinein?: string;
  /** Texts that are shown instead of the price. */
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
  /** Factor by which the points are multiplied. */
  pointsSystemWeight?: number;

  /** Text about the product's availability, such as the reason why it can't be ordered. */
  avpc?: string | null;
  activePeriod?: boolean;
  availablePeriod?: boolean;
  availableInitializationActive?: boolean;
  availableInitializationTime?: Timestamp;
  /** True if the product is available only for the delivery methods whose flags below are true. */
  hideOtherDeliveryMethods?: boolean;
  delivery?: boolean;
  pickup?: boolean;
  dinein?: boolean;
  /** Areas to which the product can be delivered; missing if there is no limit. */
  validProductDeliveryAreas?: Pick<DeliveryArea, 'timestamp'>[];
  not_available_for_this_vat?: boolean;

  quantity?: number;
  disable_qty?: boolean;
  /** True if the product is sold in steps, such as half a kilo. */
  enable_quantity_step?: boolean;
  quantity_step?: Numeric;
  quantity_step_kind?: string;
  min_quantity?: Numeric;
  max_quantity?: Numeric;
  maxQuantityInCart?: Numeric;
  /** True if the selected choices determine the quantity. */
  quantityOnlyFromChoices?: boolean;
  do_not_include_in_min_order?: boolean;
  /** Delivery cost if all products of the order have `do_not_include_in_min_order`. */
  extra_delivery_charge?: Amount;

  options?: ProductOption[];
  /**
   * Number of options. The field for comments counts, too, so 1 means that there is nothing to choose. Some lists then
   * add the product to the cart without opening its details.
   */
  num_of_options?: number;
  must_select_something?: boolean;
  /** True if the customer goes through the options one by one. */
  option_stepper?: boolean;
  hideCommentsOption?: boolean;
  /** True if the cheapest option is free, or `parent_discount` percent cheaper. */
  free_parent_option?: boolean;
  /** True if `free_parent_option` applies to all options, not only to the cheapest. */
  allOptionsParentDiscount?: boolean;
  parent_discount?: Numeric;
  bundle?: boolean;
  bundle_options?: BundleOptions;

  // The following fields are calculated by the app.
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

  /** Random id, new each time the product's details are opened. It is not the `product_id`. */
  selectedProductId?: string;
  cart_id?: string | null;
  gift?: boolean;
  /** True for a booked service that is free because of a coupon. */
  includedInPromotion?: boolean;
  giftFromCalculateFinalPrice?: boolean;
  product_coupon_timestamp?: Timestamp | null;
  gift_product_coupon_timestamp?: Timestamp | null;
  points?: Numeric;
  recommendation_appeared?: boolean;
}

/** Product whose details are open. */
export interface SelectedProduct extends Product {
  selectedProductId: string;
}

/** Line of the cart. `cart_id` is the time at which the line was created. */
export interface CartProduct extends Product {
  cart_id: string;
}

export interface ProductOption extends Availability {
  option_id: string;
  /** Id that is unique among the options of all products. */
  product_id_option_id?: string;
  title?: string;
  description?: string;
  type?: 'radio' | 'checkbox' | 'field';
  /** "comments" if the option is the text field for the customer's comments. */
  template?: string;
  default?: boolean;
  bundle?: boolean;
  bundle_options?: BundleOptions;
  choices?: OptionChoice[];
  /** Text that the customer typed, if `type` is "field". */
  text?: string;

  is_require?: boolean;
  minChoices?: Numeric;
  maxChoices?: Numeric;
  /** Number of selected units that are free of charge. */
  freeChoices?: Numeric;
  freeChoicesBySelectionOrder?: boolean;
  freeChoicesByPosition?: boolean;
  freeChoicesbyPriceSkipZeros?: boolean;
  /** Numbers of selected units, shown in hints such as "free choices: (1 / 2)". */
  optionData?: { freeChoices?: number; minChoices?: number; maxChoices?: number };
  /** True if the price of the selected choice replaces the product's price. */
  changesBasePrice?: boolean;
  option_total_price?: number;
  option_parent_total_price?: Amount;
  parent_free?: boolean;

  dependenciesVariable?: OptionDependency[];
  /** True if the conditions in `dependenciesVariable` are met. */
  showDependent?: boolean;
  /** True if the option is hidden, not greyed out, while its conditions are not met. */
  dependentHidden?: boolean;

  /** True for ingredients that are selected initially and can be removed. */
  reverseChoices?: boolean;
  /** `choice_id`s that are selected initially. */
  preselectedChoices?: string[];
  allPreselectedLabel?: string;
  choicesComment?: string;
  alwaysShowChoicesQuantity?: boolean;
  /** True if summaries don't show the option. */
  doNotPrint?: boolean;
  promo?: boolean;
  /** True if the option is only for take-away. */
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
  /** True for the option whose choices are the sizes of the packs, if the product is sold in packs. */
  rdc_migrated?: boolean;

  num_of_choices?: number;
  new_template_from_cloning?: boolean;
  template_id_option_id?: string;
}

export interface OptionChoice extends Availability, Prices, Bags {
  choice_id: string;
  /** Id that is unique among the choices of all options. */
  option_id_choice_id: string;
  title?: string;
  /** Title in summaries, if it differs from `title`. */
  printLabel?: string;
  doNotPrint?: boolean;
  /** True if the choice is selected, either initially or by the customer. */
  is_preselected?: boolean;
  selected_timestamp?: string;
  specialPrice?: Amount | null;
  /** Price text beside the choice. */
  choicePriceComment?: string;
  quantity?: number;
  /** Step of the quantity. Empty and 0 mean 1. */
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
  /** Options that are shown while this choice is selected. */
  dependentOptions?: DependentOption[];
  /** Options that are shown while this choice is not selected. */
  dependenciesWhenNotPreselected?: DependentOption[];
  /** Number of pieces in one unit of this choice, such as 6 for a pack of six. */
  productQuantityMultiplier?: Numeric;

  bundle?: boolean;
  bundled_with_product_id?: string;
  bundled_product?: Product | null;
  bundled_product_category?: Pick<Category, 'category_id' | 'name'>;
  bundle_options?: BundleOptions;
  /** Ids of the product that has this option, and of the product's category. */
  product_id?: string;
  category_id?: string;

  template?: string;
  type?: string;
  option_template_id_choice_id?: string;
  status?: string;
}

/** Current availability. If a field with "Total" is missing or "null", the one without "Total" is used. */
export interface Availability {
  activeTotal?: boolean | 'null' | null;
  availableTotal?: boolean | 'null' | null;
  active?: boolean;
  available?: boolean;
}

/** Prices for delivery, take-away, dine-in, and tables with prices of their own. */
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
  /** File extension, such as ".jpg". */
  type?: string;
}

export interface DescriptionChoices {
  choices?: { title?: string; price?: Amount; points?: number | null }[];
}

export interface DependentOption {
  option_id: string;
  product_id_option_id?: string;
}

/** Condition for showing an option. */
export interface OptionDependency {
  /** True if the choice must be selected, false if it must not be selected. */
  when_is_preselected: boolean;
  option_id: string;
  optionTitle?: string;
  choiceTitle?: string;
  choice_id: string;
  option_id_choice_id: string;
}

/** Settings of a bundle. The bundle itself, its options and their choices can each have some of these settings. */
export interface BundleOptions {
  ignore_only_bundled_products_prices?: boolean;
  ignore_option_prices?: boolean;
  ignored_option_prices_array?: IgnoredOptionPrices[];
  preselectedQuantityZero?: boolean;
  /** True if the option offers the products of the categories in `choiceCategoriesProducts` as choices. */
  load_category_choice_products?: boolean;
  choiceCategoriesProducts?: { category_id: string; productsExceptions?: string[] }[];
  selectBundledProductInstant?: boolean;
  /** True if the products are listed by position, not by category. */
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
  /** True if the product is sold only in whole packs. Its option with `rdc_migrated` lists the sizes of the packs. */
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

export interface OptionValidation {
  option_id: string;
  /** Option and choice of the bundle that contains the product; null outside a bundle. */
  bundle_option_id: string | null;
  choice_id: string | null;
  /** Name of a product in a bundle, for the error message; null outside a bundle. */
  productName: string | null;
  product_id: string;
  selectedProductId: string;
  valid: boolean;
  errorMessages: string[] | null;
  optionToOpen: boolean;
}
