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

/** One store of the group, an entry of its file `stores.json`. */
export interface Store {
  store_id: string;
  group?: string;
  /** Left out when the stores are loaded. */
  storeDeactivated?: boolean;
  /** Host name of a web app that serves this store alone. */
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
  /** Numbers separated by commas. */
  telephone?: string;
  mapCenterStoreLat?: Numeric;
  mapCenterStoreLng?: Numeric;
  /** Kilometres by road, once measured; never 0. */
  estimatedDistanceFromClientGps?: number;
  timezone?: string | null;

  disableOrderDelivery?: boolean;
  disableOrderPickup?: boolean;
  carTakeawayActive?: boolean;
  dinein?: boolean;
  dineinGpsCheck?: boolean;
  /** The table comes from a scanned code only. */
  dine_in_disable_table_selection?: boolean;
  /** Tables may have their own prices, `price_alt_dinein`. */
  alt_dinein_active?: boolean;
  dinein_alternative_name?: TextsByLanguage;
  alt_dinein_alternative_name?: TextsByLanguage;
  storeWifiNetworkName?: string;
  storeWifiNetworkPassword?: string;
  doNotShowStoreNameOrderPickup?: boolean;
  deliveryAreas?: DeliveryArea[];
  /** Latitudes and longitudes by turns; counts only without `deliveryAreas`. */
  boundaryCoordinates1?: string;
  disableDeliveryAreas?: boolean;
  /** The minimum order is compared with the grand total. */
  minorderGrandTotal?: boolean;

  preorderActive?: boolean;
  /** First day of preorders, 0 for today. */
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
  /** Both are needed for the prices of the customer's own list. */
  enable_customer_pricelists?: boolean;
  enable_customer_pricelists_quenvo?: boolean;
  /** Products and prices follow the customer's invoice data. */
  vatBasedCustomerProductsActive?: boolean;
  showMigrationProductIdCatalog?: boolean;
  bridge_split_bundle_products?: boolean;
  /** Promotion products earn points, too. */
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
  /** Set: orders show a short number instead of their long id. */
  shortOrderIdInitMinutes?: Numeric;
  /** The store reports when an order was sent to it. */
  orderProcessing?: boolean;
  reviewSystemActivated?: boolean;
  reviewQuestionsArray?: ReviewQuestion[];

  reservationQuenvoActive?: boolean;
  reservationPrepayPerPerson?: Amount;
  reservationFormFields?: { id: string; active?: boolean; type?: string; label?: TextsByLanguage }[];
  /** Minutes between bookable hours, 15 without it. */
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

/** Seven days, Sunday first; some records hold them as an object in key order. */
export type Schedule = DaySchedule[] | Record<string, DaySchedule>;

export interface DaySchedule {
  /** Either one opens the day. */
  active?: boolean;
  available?: boolean;
  all_day?: boolean;
  time_periods?: SchedulePeriod[];
  /** Holds where the period has none. */
  price?: Amount;
  weight?: number;
}

export interface SchedulePeriod {
  /** Seconds after midnight; a `stop` at or before `start` lies on the next day. */
  start: Numeric;
  stop: Numeric;
  price?: Amount;
  weight?: number;
}

/** A date, "DD-MM-YYYY", with hours of its own. */
export interface ExceptionDay extends DaySchedule {
  date: string;
}

export interface CatalogCustomTag {
  id: ProductTag;
  active?: boolean;
  translations?: TextsByLanguage;
}

export interface StoreDesign {
  /** Name of a theme colour by tag. */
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

/** How much an order earns, by its type and by where it is placed. */
export type PointsSystemStoreSettings = { active?: boolean } & Partial<
  Record<OrderType, Partial<Record<'web' | 'apps' | 'kiosk', { factor?: number; disablePointsEarn?: boolean }>>>
>;

/** The answer to whether a store takes orders now. */
export interface StoreOnlineInfo extends ApiResult {
  /** A new check is due after it. */
  expires_at?: Timestamp | null;
  /** Why the store takes no orders at all. */
  __reason?: 'stopStoreActive' | 'offSchedule' | (string & {});
  /** May hold the two characters "\n" for a line break. */
  schedule_comments?: string;
  delivery_status?: boolean;
  pickup_status?: boolean;
  /** Waiting times: minutes in digits, or a free text. */
  deliveryTime?: Numeric;
  pickupTime?: Numeric;
  pickupDeliveryTime?: Numeric;
}

/** Texts of a store's own pages. */
export interface StaticPages {
  allergens?: TextsByLanguage;
  catalogDisclaimer?: { title?: TextsByLanguage; text?: TextsByLanguage };
}
