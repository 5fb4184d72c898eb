import type { DeliveryArea } from './address';
import type { ApiResult } from './api-result';
import type { CartCustomOption } from './cart';
import type { OrderType } from './delivery';
import type { InfoMessage } from './group';
import type { PaymentGateways } from './payment';
import type { ProductTag } from './product';
import type { ReviewQuestion } from './review';
import type { Amount, Numeric, Timestamp } from './scalars';
import type { TextsByLanguage } from './texts';

/** Store of a group, from the file `stores.json`. */
export interface Store {
  store_id: string;
  group?: string;
  /** True if the app hides the store, except on its own `single_store_subdomain`. */
  storeDeactivated?: boolean;
  /** Host name on which the app shows only this store. */
  single_store_subdomain?: string;
  store_name?: string;
  store_name_langs?: TextsByLanguage;
  store_name_quenvo?: TextsByLanguage;
  store_name_panel?: string;
  store_panel_name_langs?: TextsByLanguage;
  store_name_catalog_change_langs?: TextsByLanguage;
  store_change_catalog_buttons_icon?: string;
  select_store_quenvo_image?: string;
  address?: string;
  address_langs?: TextsByLanguage;
  /** One or more numbers, separated by commas. */
  telephone?: string;
  mapCenterStoreLat?: Numeric;
  mapCenterStoreLng?: Numeric;
  /** Distance from the customer by road, in kilometres. Missing until it is calculated; never 0. */
  estimatedDistanceFromClientGps?: number;
  timezone?: string | null;

  disableOrderDelivery?: boolean;
  disableOrderPickup?: boolean;
  carTakeawayActive?: boolean;
  dinein?: boolean;
  dineinGpsCheck?: boolean;
  /** True if customers can choose a table only by scanning its code. */
  dine_in_disable_table_selection?: boolean;
  /** True if tables may have prices of their own (`price_alt_dinein`). */
  alt_dinein_active?: boolean;
  dinein_alternative_name?: TextsByLanguage;
  alt_dinein_alternative_name?: TextsByLanguage;
  storeWifiNetworkName?: string;
  storeWifiNetworkPassword?: string;
  doNotShowStoreNameOrderPickup?: boolean;
  deliveryAreas?: DeliveryArea[];
  /**
   * Corners of the delivery area, as "latitude,longitude,latitude,longitude,…". Used only if there are no
   * `deliveryAreas`.
   */
  boundaryCoordinates1?: string;
  disableDeliveryAreas?: boolean;
  /** True if the minimum order is compared with the grand total instead of the subtotal. */
  minorderGrandTotal?: boolean;

  preorderActive?: boolean;
  /** Number of days until the first possible preorder; 0 for today. */
  preorderDaysStart?: Numeric;
  preorderDaysAhead?: Numeric;
  schedule?: Schedule;
  pickupScheduleActive?: boolean;
  pickupSchedule?: Schedule;
  dineinScheduleActive?: boolean;
  dineinSchedule?: Schedule;
  pauseStoreActive?: boolean;
  pauseOnlineOrdersMsg?: TextsByLanguage | string;
  stopStoreActive?: boolean;
  stopOnlineOrdersMsg?: TextsByLanguage | string;
  couponsSchedule?: Schedule;
  couponsExceptionDays?: ExceptionDay[];
  couponsExceptionsDescription?: TextsByLanguage;
  loyaltyapp_schedule?: Schedule;

  decimalPlacesPrices?: Numeric;
  currencySymbol?: string;
  catalogZeroPricesMode?: boolean;
  catalogCustomTags?: CatalogCustomTag[];
  catalogVatLevels?: { vat_level_id: string; percent?: Numeric }[];
  enable_catalog_vat_levels?: boolean;
  catalogPricesWithoutVat?: boolean;
  showAllUnavailableProducts?: boolean;
  showOnlyFavoritesCatalog?: boolean;
  /** Customers get individual prices only if both of these fields are true. */
  enable_customer_pricelists?: boolean;
  enable_customer_pricelists_quenvo?: boolean;
  /** True if products and prices depend on the company for which the customer orders. */
  vatBasedCustomerProductsActive?: boolean;
  showMigrationProductIdCatalog?: boolean;
  bridge_split_bundle_products?: boolean;
  /** True if promotional products earn points, too. */
  overridePromoItemsForPointsSystem?: boolean;
  pointsSystemStoreSettings?: PointsSystemStoreSettings;
  vl_kiosk_app_active?: boolean;
  vl_kiosk_app_disable_quenvo?: boolean;
  quenvoShowRecommendedProductsOnPages?: ('cart' | 'catalog')[];
  staticPagesCatalogDisclaimerActive?: boolean;
  staticPagesAllergensActive?: boolean;
  allergensDownloadFileActive?: boolean;

  cartCustomOptionsActive?: boolean;
  cartCustomOptions?: CartCustomOption[];
  couponFieldActive?: boolean;
  customerInvoice?: boolean;
  customerInvoiceRequired?: boolean;
  enable_unique_invoice?: boolean;
  hide_invoice_checkbox?: boolean;
  hidePaymentGateways?: boolean;
  paymentGateways?: PaymentGateways;
  cant_use_coupons_already_discount_products_message?: boolean;
  /** If set, orders of the store also show their `short_order_id`. */
  shortOrderIdInitMinutes?: Numeric;
  /** True if the store's orders have a valid `time_sent`. */
  orderProcessing?: boolean;
  reviewSystemActivated?: boolean;
  reviewQuestionsArray?: ReviewQuestion[];

  reservationQuenvoActive?: boolean;
  reservationPrepayPerPerson?: Amount;
  reservationFormFields?: { id: string; active?: boolean; type?: string; label?: TextsByLanguage }[];
  /** Minutes between bookable times; 15 if missing. */
  reservationTimeSlotSize?: Numeric;
  reservation_assets?: { reservationHomeImages?: { fileName: string }[] };

  quenvo_icons_categories_design?: boolean;
  quenvo_icons_hyper_categories_design?: boolean;
  icons_categories_design_only_vertical?: boolean;
  icons_hyper_categories_design_only_vertical?: boolean;
  virtual_store_change_hyper_categories_buttons?: boolean;
  showPaymentTerms?: boolean;
  vatName?: string;
  vatAddress?: string;
  vatNumber?: string;
  vatActivity?: string;
  vatEmailStore?: string;
  paymentTerms?: { terms?: TextsByLanguage };
  quenvo_info_messages?: InfoMessage[] | null;
  design_settings?: StoreDesign;
}

/** Seven days, beginning with Sunday. Some files have an object with these days instead of a list. */
export type Schedule = DaySchedule[] | Record<string, DaySchedule>;

export interface DaySchedule {
  /** The store is open on this day if `active` or `available` is true. */
  active?: boolean;
  available?: boolean;
  all_day?: boolean;
  time_periods?: SchedulePeriod[];
  /** Only in schedules of product prices: price of the day, for periods without a `price` of their own. */
  price?: Amount;
  weight?: number;
}

export interface SchedulePeriod {
  /** Seconds after midnight. A `stop` that is not after `start` is on the next day. */
  start: Numeric;
  stop: Numeric;
  price?: Amount;
  weight?: number;
}

/** Date ("DD-MM-YYYY") with opening hours of its own. */
export interface ExceptionDay extends DaySchedule {
  date?: string;
}

export interface CatalogCustomTag {
  id: ProductTag;
  active?: boolean;
  translations?: TextsByLanguage;
}

export interface StoreDesign {
  /** Names of theme colours by tag. */
  tagsColors?: Partial<Record<ProductTag, string>>;
  overFlowImageDesign?: boolean;
  quenvo_show_img_borders?: boolean;
  catalogBackgroundImage?: CatalogBackground;
  showOnlySelectedCategoryProducts?: boolean;
  quenvoHideCartCatalog?: boolean;
  quenvoHorizontalCategoriesSquareDesign?: boolean;
  showPointRulesOnProductItems?: boolean;
}

export interface CatalogBackground {
  fileName?: string;
  textColor?: 'dark' | 'light';
}

/** Settings for the points that an order earns, by order type and platform. */
export type PointsSystemStoreSettings = { active?: boolean } & Partial<
  Record<OrderType, Partial<Record<'web' | 'apps' | 'kiosk', { factor?: number; disablePointsEarn?: boolean }>>>
>;

/** Response to the check whether a store takes orders now. */
export interface StoreOnlineInfo extends ApiResult {
  /** Time after which the app has to check again whether the store takes orders. */
  expires_at?: Timestamp | null;
  /** Reason if the store takes no orders at all. */
  __reason?: 'stopStoreActive' | 'offSchedule' | (string & {});
  /** May contain a backslash and an "n" instead of a line break. */
  schedule_comments?: string;
  delivery_status?: boolean;
  pickup_status?: boolean;
  /** Preparation times: a number of minutes, or any other text. */
  deliveryTime?: Numeric;
  pickupTime?: Numeric;
  pickupDeliveryTime?: Numeric;
}

/** Texts of a store's additional pages. */
export interface StaticPages {
  allergens?: TextsByLanguage;
  catalogDisclaimer?: { title?: TextsByLanguage; text?: TextsByLanguage };
}
