import type { Address, AddressComponents, DeliveryArea } from '../records/address';
import type { ApiResult } from '../records/api-result';
import type { PreviousOrder } from '../records/catalog';
import type { Customer } from '../records/customer';
import type { DineInTable } from '../records/delivery';
import type { Coupon, CouponRule, LoyaltyProduct, Reward, UserPoints, UserRanking } from '../records/loyalty';
import type { Timestamp } from '../records/scalars';

/** Response of an operation. The fields of `T` are certain to exist only if `success` is true. */
export type ApiResponse<T = object> =
  (ApiResult & { success: true } & T) | (ApiResult & { success?: false } & Partial<T>);

export interface WithData<T> {
  data: T;
}

export interface CustomerInfoResponse {
  user: Customer;
  /** Only for groups with the loyalty app. */
  loyaltyapp?: { products?: LoyaltyProduct[] } & Partial<UserRanking>;
  activeDrawsNumber?: number;
}

export interface PiraeusCardPaymentResponse {
  do_not_show_response_popup?: boolean;
  last_payment_timestamp?: Timestamp;
}

export interface PreviousOrdersResponse {
  orders: PreviousOrder[];
  /** True if the products depend on the preorder date, so that a new date requires a new request. */
  fetchInPreorderChanges?: boolean;
}

export interface TypedAddressResponse {
  currentAddress?: Address;
  deliveryAreas?: DeliveryArea[];
}

export interface AddressAtCoordinatesResponse {
  address?: AddressComponents;
  deliveryAreas?: DeliveryArea[];
}

export interface DineInTablesResponse {
  tables: DineInTable[];
  /** Key with which this device may sign in to the account that guests at a table share. */
  onlyDineInAuth?: string;
}

export interface PointsResponse extends UserPoints {
  /** The customer's record, whose loyalty card level may have changed. */
  updatedCustomer?: Customer;
}

export interface LoyaltyProductsResponse {
  loyalty_products: LoyaltyProduct[];
  /** Key to send in the request for the next page; empty after the last page. */
  lastEvaluatedKey?: unknown;
}

export interface CouponsResponse {
  coupons: Coupon[];
}

export interface CouponRulesResponse {
  coupon_rules: CouponRule[];
  /** Shown only in the kiosk popup. */
  rewards?: Reward[];
}

/** Description of a coupon code. The fields in `data` are for typed codes, the other fields for codes from links. */
export interface CouponCodeResponse {
  coupon_rule_description?: string;
  owner_of_code?: { affiliate_coupon_code?: string };
  data?: {
    coupon_rule_description?: string;
    firstName?: string;
    affiliate_coupon_code?: string;
    coupon_rule_id?: string;
    partner_coupon_id?: string;
  };
}
