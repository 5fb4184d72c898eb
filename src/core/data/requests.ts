// Types of requests. Some larger ones, such as `OrderRequest`, are in `../records`. Fields that are null are sent, too.
import type { Address } from '../records/address';
import type { CustomerPricelistEntry } from '../records/catalog';
import type { Customer } from '../records/customer';
import type { GroupLanguage } from '../records/group';
import type { Coupon, Reward } from '../records/loyalty';
import type { BillingInfo, PaymentGatewayId } from '../records/payment';
import type { OptionChoice } from '../records/product';
import type { Reservation, ReservationRequest } from '../records/reservation';
import type { ReviewQuestion } from '../records/review';
import type { Numeric } from '../records/scalars';

type Language = string | null;

export interface StoreKey {
  store_id: string;
}

export interface GroupStore extends StoreKey {
  group: string;
}

/** `store_id` is missing if no store is selected. */
export interface StoreOnlineRequest extends Partial<GroupStore> {
  languageCode: string;
}

export interface StoreScheduleRequest extends GroupStore {
  languageCode: Language;
}

export interface CustomerPartsRequest {
  active_loyalty_app?: boolean;
  customerDraws?: boolean;
  migrating_points_from_group?: string;
}

export interface CustomerChangeRequest {
  /** The complete record of the customer, changes included. */
  updatedData: Customer;
}

export interface ImageUploadRequest {
  fileName: string;
  directory: string;
}

export interface DeletedAccountRequest {
  group: string;
  mobile: string;
  language_code: Language;
}

export interface OrderKey extends StoreKey {
  order_id: string;
}

export interface PaymentChangeRequest extends OrderKey {
  language_code: Language;
  selectedPaymentMethodID: PaymentGatewayId;
}

export interface SentReviewRequest extends OrderKey {
  platform: 'android' | 'ios' | 'browser';
  questions: ReviewQuestion[];
}

/** Day and time for which prices and stock are requested. */
export interface Preorder {
  preorder: boolean;
  preorder_day: string | null;
  preorder_time: string | null;
}

export interface PreviousOrdersRequest extends StoreKey {
  selectedLanguage: Language;
  /** All languages of the group. Instead of this list, the app sends only the base language. */
  languages?: GroupLanguage[] | null;
  pickup: boolean | null;
  dinein: boolean | null;
  /** Sent only if it has a day and a time. */
  preorder?: Preorder | null;
  dinein_table_id: string | null;
  vatBasedCustomerProductsActive?: boolean;
  migration_customer_id: string | null;
}

interface SavedCardRequest extends OrderKey {
  languageCode: Language;
  card_number?: string;
  /** Token of the card, not of the customer. */
  token?: string;
}

export interface CardPaymentRequest extends SavedCardRequest {
  selectedPaymentMethodID: PaymentGatewayId;
  viva3ds: false;
}

export interface PiraeusCardPaymentRequest extends SavedCardRequest {
  billingInfo?: BillingInfo;
  card_type?: string;
}

export interface TypedAddressRequest {
  street: string;
  street_number: string | null;
  postal_code: string | null;
  userLat: Numeric | null;
  userLng: Numeric | null;
  googleLat: Numeric | null;
  googleLng: Numeric | null;
  languageCode: Language;
  googleMapsCountryCode?: string;
  group: string;
}

export interface CoordinatesRequest {
  gpsLat: number;
  gpsLng: number;
  languageCode: Language;
  googleMapsCountryCode?: string;
  group: string;
  postCodeForCheck?: string | null;
}

export interface SavedAddressRequest {
  group: string;
  userLat?: number;
  userLng?: number;
  languageCode: Language;
  customer_id: string | null;
  address_id?: string | null;
}

export interface MarkerRequest {
  lat?: Numeric;
  lng?: Numeric;
  group: string;
  languageCode: Language;
  fixed_address_id?: string;
}

export interface FixedAddressRequest {
  fixed_address_id: string;
  group: string;
}

export interface DineInTablesRequest extends GroupStore {
  device_id: string | null;
}

export interface TableSignInRequest extends GroupStore {
  mobile: string;
  table_id: string;
  auth_key: string;
}

export interface PreorderDaysRequest extends GroupStore {
  language_code: Language;
}

export interface SearchRequest extends StoreKey {
  selectedLanguage: Language;
  search_term: string;
  /** Ids of the categories to search in. */
  search_categories?: string[];
}

export interface FreshProductRequest extends GroupStore {
  product_id: string;
  language_code: Language;
  orderPickup: boolean | null;
  dinein: boolean | null;
  preorderData: Preorder | null;
}

export interface BundleProductsRequest extends GroupStore {
  bundle_option_id: string;
  language_code: Language;
  orderPickup: boolean | null;
  dineIn: boolean | null;
  root_product_id: string;
  enable_customer_pricelists?: boolean;
  enable_customer_pricelists_quenvo?: boolean;
  /** Null if the customer has no prices of their own. */
  customerPricelist?: CustomerPricelistEntry[] | null;
  dinein_table_id: string | null;
  preorderData: Preorder;
  parent_bundle_choice_of_root_product?: OptionChoice;
  selectedAddress: Address | null;
}

/** A store, and the company for which the customer orders there, if any. */
export interface CompanyStore extends StoreKey {
  migration_customer_id: string | null;
}

export interface FavoriteChangeRequest extends CompanyStore {
  product_id: string;
  type: 'create' | 'delete';
}

export interface UsedRewardRequest extends StoreKey {
  item: Reward;
}

export interface UsedCouponRuleRequest extends StoreKey {
  coupon_rule_id: string;
  device_id: string | null;
}

export interface LoyaltyCouponRequest extends StoreKey {
  loyalty_product_rule_id: string;
  use_type: 'instore' | 'online';
}

export interface CouponKindsRequest {
  generate_kiosk_passwords: boolean | null;
  fetchAlsoKioskCoupons: boolean | null;
}

/** Exactly one of the three codes is set: typed by the customer, or taken from a link. */
export interface CouponCodeRequest extends Partial<StoreKey> {
  coupon_code?: string;
  coupon_rule_id?: string;
  affiliate_coupon_code?: string;
  group: string;
  mobile?: string | null;
}

export interface ContestEntriesRequest {
  contest_id: string;
  winners_fileName: string | null;
  status: string | null;
}

export interface AffiliateEmailRequest extends StoreKey {
  email_to: string;
}

export interface SendersCouponRequest extends StoreKey {
  coupon: Coupon;
}

export interface ReservationTablesRequest extends GroupStore {
  language_code: Language;
}

export interface ArtistTablesRequest extends GroupStore {
  product_id: string;
}

export interface ReservationsRequest extends StoreKey {
  active_reservation_app?: boolean;
}

export interface NewReservationRequest {
  reservation: ReservationRequest;
}

export interface ReservationChangeRequest extends Pick<Reservation, 'res_id' | 'store_id'> {
  type: string;
}
