import type { LoyaltyCampaigns, LoyaltyCardLevel, PointsRule, Reward } from './loyalty';
import type { Amount, Numeric, Timestamp } from './scalars';
import type { Schedule } from './store';
import type { TextsByLanguage } from './texts';

/** Configuration of a group of stores, from the file `groupapp.json`. */
export interface GroupApp {
  group: string;
  app_name?: string;
  /** Web domain of the group. The payment pages are on this domain, too. */
  domain?: string;
  /** Download link of the app, without a scheme. */
  branch_link?: string;
  social_links?: boolean;
  facebookUrl?: string;
  instagramUrl?: string;
  /** Pages of the app stores on which customers rate the app. */
  androidUrl?: string;
  iOSUrl?: string;
  /** Pages from which customers download the phone app. */
  androidNativeUrl?: string;
  iOSNativeUrl?: string;

  languages?: GroupLanguage[];
  termsOfUse?: TextsByLanguage;
  /** Texts on the order buttons. A plain string is shown in all languages. */
  quenvo_buttons_info_messages?: Partial<Record<OrderButton, Translated | string>>;
  /** Message for existing customers after a sign-in with a scanned code. */
  scan_login_promo_text?: string;
  /** Message for new customers after a sign-in with a scanned code. */
  scan_login_promo_text_register?: string;
  quenvo_info_messages?: InfoMessage[] | null;

  iconImage?: string;
  headerLogo?: string;
  headerLogoDark?: string;
  /** Colour behind the header logo. */
  headerLogoIconBackground?: string;
  /** True if the app shows the group's icon on the background colour `flattenedIconBackground`. */
  flattenedIcon?: boolean;
  flattenedIconBackground?: string;
  olvaneMenuHeaderLogo?: string;
  olvaneMenuHeaderLogoDark?: string;
  logosImages?: GroupLogo[];
  homeImages?: HomeImage[] | null;
  homepage_upper_slider_active?: boolean;
  homeUpperSliderImages?: HomeUpperSliderImage[];
  doNotShowHomeLogo?: boolean;
  splash_screen_active?: boolean;
  splash_screen_active_browser?: boolean;
  splashScreenImage?: string;
  cardIcons?: Partial<Record<CardIcon, boolean>>;
  qv_custom_delivery_btn_img?: string;
  qv_custom_takeaway_btn_img?: string;
  qv_custom_car_takeaway_btn_img?: string;
  qv_custom_dinein_btn_img?: string;
  disableCatalogPhoto?: boolean;
  categoriesLogoActive?: boolean;
  design_settings?: GroupDesign;

  /** True if customers choose the store from cards with pictures, on the home page and for take-away. */
  images_select_store_quenvo?: boolean;
  /** True if the popup with the settings for take-away also opens if there is only one store. */
  pickupModal?: boolean;
  /** True if a selected address is accepted without a check by the server. */
  checkAddressesDisabled?: boolean;
  disable_address_crud?: boolean;
  vatBasedCustomerAddressesActive?: boolean;
  fixedPointsAddressSystemActive?: boolean;
  cartChoicesAlwaysOpen?: boolean;
  store_change_catalog_button?: boolean;
  store_change_catalog_buttons?: boolean;
  storeServices?: boolean;
  appointmentsActive?: boolean;
  groupMapCenterLat?: Numeric;
  groupMapCenterLng?: Numeric;
  groupMapZoom?: Numeric;
  googleMapsCountryCode?: string;

  /** True if the group has a loyalty app and takes no orders. Implies `active_loyalty_app`. */
  only_loyalty_app?: boolean;
  active_loyalty_app?: boolean;
  active_reservation_app?: boolean;
  pointsSystem?: boolean;
  points?: PointsProgramme;
  loyalty_products?: LoyaltyCampaigns;
  contestSystemEnabled?: boolean;
  couponsPage?: boolean;
  allUserDataRequiredCoupons?: boolean;
  quenvoShowCouponsPromoCatalog?: boolean;
  migrating_points_from_group?: string;
  affiliateActive?: boolean;
  /** True if the tester in `settings().affiliateTester` can invite friends although `affiliateActive` is false. */
  affiliateProductionMode?: boolean;
  affiliateSideMenuTitle?: TextsByLanguage;
  affiliateDescription?: TextsByLanguage;
  affiliateInformationAndTerms?: TextsByLanguage;
  affiliateSettings?: { affiliateShareDescription?: string };

  appSuspended?: boolean;
  onlyOrderAppSuspended?: boolean;
  onlyOrderAppSuspendedMessageTranslations?: TextsByLanguage;
  onlyOrderAppSuspendedButtons?: ButtonPair;

  /**
   * Version of the published phone app, and its download size in MB. Customers with an older phone app have to update
   * it.
   */
  androidBundleAppVersion?: string;
  iOSBundleAppVersion?: string;
  androidBundleAppVersionSize?: Numeric;
  iOSBundleAppVersionSize?: Numeric;
  showNewAppAvailableMessage?: boolean;

  googleMapsKey?: string;
  webFirebase?: { apiKey?: string; [setting: string]: unknown };
  /** True if customers can sign in with their mobile number, no matter who sends the codes. */
  firebaseVerificationEnabled?: boolean;
  recaptchaVerifierCheckbox?: boolean;
  facebookPixel?: string;
  tikTokPixelId?: string;
  oneSignalAppId?: string;
  safari_web_id?: string;
  branch_key?: string;
}

export interface Translated {
  translations?: TextsByLanguage;
}

export interface GroupLanguage {
  code: string;
  /** True for the base language, whose texts replace missing translations. */
  qv_base?: boolean;
  /** True if customers can select the language. */
  status?: boolean;
}

export type OrderButton =
  | 'delivery_button'
  | 'new_customer_delivery_button'
  | 'bottom_delivery_button'
  | 'takeaway_button'
  | 'new_customer_takeaway_button'
  | 'dinein_button'
  | 'new_customer_dinein_button';

export type CardIcon =
  | 'visa'
  | 'visasimple'
  | 'mastercard'
  | 'mastercardsimple'
  | 'maestro'
  | 'american'
  | 'diners'
  | 'discover'
  | 'paypal'
  | 'klarna'
  | 'applePay'
  | 'googlePay'
  | 'xpay'
  | 'ticketrestaurant';

export interface GroupLogo {
  fileName: string;
  selected?: boolean;
}

export type ImageRatio = '9x16' | '1x1' | '16x9';

export interface HomeImage {
  fileName: string;
  /** Screens on which the picture is shown. If `settings` is missing, it is shown on all screens. */
  settings?: Partial<Record<ImageRatio, { tinified?: boolean; browser?: boolean; mobile?: boolean }>>;
}

export interface HomeUpperSliderImage {
  fileName: string;
  type?: 'products' | 'external' | 'internal';
  /** `product_id` of the offered product in each store. The keys are `store_id`s. */
  storesProducts?: Partial<Record<string, string>>;
  url?: string;
  navigationPage?: string;
  new_customers?: boolean;
  new_kiosk_customers?: boolean;
}

export interface GroupButton extends Translated {
  active?: boolean;
  link?: string;
  page?: string;
}

export interface ButtonPair {
  button_one?: GroupButton;
  button_two?: GroupButton;
}

export interface GroupDesign {
  /** File name of the loading animation. */
  animation_loader?: string;
  cartIconName?: 'trolley-cart' | 'trayDark' | (string & {});
  completeOrderLabelCustomText?: TextsByLanguage;
  customHomepageButtons?: ButtonPair & { active?: boolean };
  disable_app_darkmode?: boolean;
  disable_homepage_display_menu_btn?: boolean;
  disableDeliveryInfo?: ButtonPair & { message?: Translated };
  enableMenuHeaderLogos?: boolean;
  hideHeaderStoreName?: boolean;
  hideZeroPrices?: boolean;
  homeMenuButtonCustomText?: TextsByLanguage;
  homeMenuButtonCustomTextEnabled?: boolean;
  homeNewOrderButtonCustomText?: TextsByLanguage;
  homeNewOrderButtonCustomTextEnabled?: boolean;
  /** True if the button for delivery stays visible when no store delivers. It then only opens an explanation. */
  infoShowDeliveryButton?: boolean;
  menuButtonOnlyIcon?: boolean;
  /** True if pages have a tab bar at the bottom. */
  menuFooterTabs?: boolean;
  olvaneCatalogHeader?: boolean;
  plasticWrapperTaxWithPriceInProducts?: boolean;
  /** Name of the cart button's icon. */
  quenvoMobileCartIconStyle?: string;
  round_homepage_buttons?: boolean;
  sideCatalogMenuButtonCustomText?: TextsByLanguage;
  sideCatalogMenuButtonCustomTextEnabled?: boolean;
  sideMenuHeaderLogo?: boolean;
  simplified_homepage?: boolean;
  /** True if the app ignores the kiosks in the group's stores. */
  vl_kiosk_app_disable_quenvo?: boolean;
}

export interface PointsProgramme {
  rules?: PointsRule[];
  rewards?: Reward[];
  loyaltyCardLevelsActive?: boolean;
  loyaltyCardLevels?: LoyaltyCardLevel[];
  loyaltyCardLevelExpirationPointsMonths?: Numeric;
  /** Text with HTML tags for guests. It is the same in all languages. */
  homePageMoto?: string;
}

export type InfoMessagePage = 'home' | 'catalog' | 'cart' | 'storeSchedule' | 'completeOrderModal';

/** Message that a group or store shows on some pages. */
export interface InfoMessage {
  id: string;
  page?: InfoMessagePage[];
  active?: boolean;
  /** "discrete" messages are shown only between the two dates below. */
  activePeriod?: 'permanent' | 'discrete';
  activeDateFrom?: Timestamp;
  activeDateTo?: Timestamp;
  schedule?: Schedule;
  /** One or more of "alert", "inline" and "modal", as a list or in a single text. */
  view_type?: string[] | string;
  title?: TextsByLanguage;
  description?: TextsByLanguage;
  link?: string;
  link_title?: TextsByLanguage;
  image?: string;
  position?: string;
  navigationPage?: string;
  alert_link?: string;
  download_app_btn?: boolean;
  showOnlyNewCustomers?: boolean;
  showOnlyToGuests?: boolean;
  only_app?: boolean;
  only_browser?: boolean;
  auto_dismiss?: boolean;
  auto_dismiss_seconds?: Numeric;
  dont_show_other_messages?: boolean;
  /**
   * True if the message is shown again although the customer has closed it. Other closed messages stay hidden for a
   * day.
   */
  doNotHideOnClose?: boolean;
  /** Missing or empty for "down_to_list". */
  cartPosition?: 'down_to_list' | 'below_price' | 'add_coupon_code_component' | '';
  show_in_cart_amount_condition_enabled?: boolean;
  show_in_cart_amount_condition?: 'over' | 'under';
  show_in_cart_amount?: Amount;
}
