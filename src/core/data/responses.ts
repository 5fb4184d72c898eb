import type { Address, AddressComponents, DeliveryArea } from '../records/address';
import type { ApiResult } from '../records/api-result';
import type { PreviousOrder } from '../records/catalog';
import type { Customer } from '../records/customer';
import type { DineInTable } from '../records/delivery';
import type { Coupon, CouponRule, LoyaltyProduct, Reward, UserPoints, UserRanking } from '../records/loyalty';
import type { Timestamp } from '../records/scalars';

/** What an operation answers; once `success` is tested its own fields are there. */
export type ApiResponse<T = object> =
  (ApiResult & { success: true } & T) | (ApiResult & { success?: false } & Partial<T>);

export interface Data<T> {
  data: T;
}

export interface CustomerInfoResponse {
  user: Customer;
  /** Only of groups with the loyalty app. */
  loyaltyapp?: { products?: LoyaltyProduct[] } & Partial<UserRanking>;
  activeDrawsNumber?: number;
}

export interface PiraeusCardPaymentResponse {
  do_not_show_response_popup?: boolean;
  last_payment_timestamp?: Timestamp;
}

export interface PreviousOrdersResponse {
  orders: PreviousOrder[];
  /** Another preorder date gives other products. */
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
  /** Lets this device sign in as a table's own customer. */
  onlyDineInAuth?: string;
}

export interface PointsResponse extends UserPoints {
  /** The customer, whose card level may have changed. */
  updatedCustomer?: Customer;
}

export interface LoyaltyProductsResponse {
  loyalty_products: LoyaltyProduct[];
  /** Asks for the next page; empty after the last one. */
  lastEvaluatedKey?: unknown;
}

export interface CouponsResponse {
  coupons: Coupon[];
}

export interface CouponRulesResponse {
  coupon_rules: CouponRule[];
  /** Only for the kiosk card. */
  rewards?: Reward[];
}

/** What a coupon code stands for; a typed one is told in `data`. */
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
