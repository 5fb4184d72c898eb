import type { Address } from './address';
import type { LoyaltyProduct } from './loyalty';
import type { Order } from './order';
import type { SavedCard } from './payment';
import type { Reservation } from './reservation';
import type { Timestamp } from './scalars';

/** Messages that the app sends on a WebSocket. */
export type SocketRequest =
  | { type: 'user-test-connection' }
  | { type: 'renew_token'; languageCode: string; token: string }
  | OneTimePasswordRequest
  | LoginRequest
  | { type: 'scanned_order_check_coupon'; data_id?: string }
  | { type: 'login_check_coupon'; coupon_rule_id: string; data_id?: string }
  | { type: 'check_coupon_rule_id'; coupon_rule_id: string }
  | { type: 'qv_users_affiliate_coupon_code'; affiliate_coupon_code: string }
  | { type: 'qv_users_partner_coupon_code'; partner_coupon_id: string };

export interface OneTimePasswordRequest {
  type: 'create_one_time_password';
  gateway: 'sms';
  firebaseVerificationEnabled: true;
  hybridSmsVerificationEnabled: true;
  languageCode: string;
  group: string;
  mobile: string;
  email?: string;
  coupon_rule_id: '';
  platform: 'android' | 'ios' | 'browser';
  /** Model of the phone. */
  device: string;
}

export interface LoginRequest {
  type: 'login' | 'scanned_order';
  languageCode: string;
  group: string;
  store_id?: string;
  mobile?: string;
  data_id?: string;
  /** The one-time code that the customer typed, or the password from a link. */
  password?: string;
  address?: Address | null;
  firebase_id_token?: string | null;
  auto_login: boolean;
}

/** Events that the app receives on a WebSocket. */
export type SocketEvent = AnonymousEvent | UserEvent;

export interface ConnectionTestResponse {
  statusCode: number;
  connectionId?: string;
}

export type AnonymousEvent =
  | {
      event: 'one_time_password';
      gateway?: 'firebase' | 'sms';
      success?: boolean;
      /** True if Firebase sends the code. The app then has to request the code for the number in `mobile_firebase`. */
      send_sms_gateway?: boolean;
      mobile_firebase?: string;
      comment_id?: string;
      comments?: string;
    }
  | { event: 'login'; qv_token: string }
  | { event: 'login_response'; validPassword?: boolean; auto_login?: boolean; qv_token?: string }
  | ScannedOrderEvent;

export interface ScannedOrderEvent {
  event: 'scanned_order_response' | 'scanned_order_already_customer';
  success?: boolean;
  address?: Address & { firstName?: string; lastName?: string };
  mobile?: string;
  password?: string;
  store_id?: string;
  data_id?: string;
  coupon_rule_promo_message?: string;
}

export type UserEvent =
  /** If `qv_token` is missing, the server has refused the previous token. */
  | { event: 'renew_token'; qv_token?: string; orders?: Order[]; kiosk_orders?: Order[] }
  | { event: 'order'; order: Order }
  | { event: 'loyaltyapp-product-updated'; data: LoyaltyProduct }
  | { event: 'loyaltyapp-product-removed'; data: Pick<LoyaltyProduct, 'timestamp'> }
  | { event: 'loyaltyapp-ranked-up'; data: number }
  | { event: 'loyaltyapp-total-products-updated'; data: { total_products: number } }
  | { event: 'customer_cards'; customer_id: string; cards: SavedCard[] }
  | { event: 'reservation-updated'; data: Reservation }
  | { event: 'piraeus_tds_popup'; tds_url: string }
  | { event: 'piraeus_acs_popup'; acs_url: string }
  | { event: 'piraeus_info_popup'; comment_id?: string; comments?: string }
  | {
      event:
        | 'coupon-created'
        | 'coupon-used'
        | 'check_coupon_rule_id_response'
        | 'check_affiliate_coupon_code_response'
        | 'invalid_token'
        | 'navigation_to_bank_modal'
        | 'points_updated';
    };

/** Content of a deep link that opened the app. */
export interface BranchLinkData {
  event?:
    'product' | 'scanned_order' | 'login' | 'promo_link' | 'dinein-table' | 'fixed-delivery-address' | 'cashout-reward';
  product_id?: string;
  data_id?: string;
  mobile?: string;
  password?: string;
  group?: string;
  store_id?: string;
  table_id?: string;
  fixed_address_id?: string;
  coupon_rule_id?: string | null;
  affiliate_coupon_code?: string | null;
}

/** Push message that the customer tapped, or that arrived while the page about its topic was open. */
export interface OneSignalMessage {
  title?: string;
  body?: string;
  additionalData?: {
    reason?: 'orderStatusUpdate' | 'reviewNotification' | 'reviewAnswer';
    order_id?: string;
  };
  /** Time at which the message arrived. Makes the state change even if the same message arrives twice. */
  updatedTimestamp?: Timestamp;
}
