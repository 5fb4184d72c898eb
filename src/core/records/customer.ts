import type { Address } from './address';
import type { InvoiceData } from './invoice';
import type { LoyaltyCardLevel } from './loyalty';
import type { PaymentGatewayId, SavedCard } from './payment';
import type { Timestamp } from './scalars';

export interface Customer {
  customer_id: string;
  mobile: string;
  group?: string;
  firstName?: string;
  lastName?: string;
  email?: string;
  /** The picture is shown only if `optimized` is true. */
  profile_image?: { filename: string; optimized?: boolean } | null;
  /** Only for requests: null deletes the picture. */
  profile_picture?: null;

  /** True for administrators of the group. */
  admin?: boolean;
  customerOnly?: boolean;
  /** Payment methods that are reserved for some customers, and that this customer may use. */
  customerPaymentMethods?: Partial<Record<PaymentGatewayId, unknown>>;
  /** True for an account that guests at a table share. Its token is not saved in localStorage. */
  only_dinein?: boolean;
  /** True for staff who order for customers at the point of sale. */
  fennicQvUser?: boolean;
  catalogZeroPricesMode?: boolean;
  skipCatalogZeroPricesMode?: boolean;

  addresses?: Address[];
  cards?: SavedCard[];
  invoiceData?: InvoiceData[];

  alertOrder?: AlertChannels;
  alertReview?: AlertChannels;
  alertPromotion?: AlertChannels;
  alertExpirationPoints?: AlertChannels;
  /** Time at which the customer last accepted the invitation to rate the app. Declined invitations don't count. */
  ratingAppDialogShownTimestamp?: Timestamp | null;
  device?: { pushToken?: string; userId?: string; timestamp?: string };

  /**
   * Code by which a kiosk recognises the customer. `kiosk_expiration_timestamp` is in seconds, or in milliseconds if it
   * has 13 digits.
   */
  kiosk_one_time_password?: string;
  kiosk_expiration_timestamp?: Timestamp;
  affiliate_coupon_code?: string;
  affiliate_bitly?: string;
  loyalty_app_settings?: { showLastName?: boolean; showImage?: boolean };
  current_loyalty_card_level?: LoyaltyCardLevel | null;
  member_number?: string;
  migration_points_taken?: boolean;
}

export type AlertChannels = Partial<Record<'push' | 'email' | 'sms' | 'viber', boolean>>;

/** Data of a sign-in that is not complete yet. */
export interface PendingSignIn {
  mobile: string;
  email?: string;
  gateway?: 'sms';
  /** True if the app still has to request a sign-in code for this number. */
  createOneTimePass?: boolean;
  /** Sign-in code that the customer typed. */
  password?: string | null;
  firebase_id_token?: string | null;
  resend?: boolean;
}
