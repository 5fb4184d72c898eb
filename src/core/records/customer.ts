import type { Address } from './address';
import type { InvoiceData } from './invoice';
import type { LoyaltyCardLevel } from './loyalty';
import type { PaymentGatewayId, SavedCard } from './payment';
import type { Timestamp } from './scalars';

/** The signed-in customer. */
export interface Customer {
  customer_id: string;
  mobile: string;
  group?: string;
  firstName?: string;
  lastName?: string;
  email?: string;
  /** Shown once it is `optimized`. */
  profile_image?: { filename: string; optimized?: boolean } | null;
  /** Set to null, it has the picture deleted. */
  profile_picture?: null;

  /** An administrator of the group. */
  admin?: boolean;
  customerOnly?: boolean;
  /** Reserved payment methods that this customer may use. */
  customerPaymentMethods?: Partial<Record<PaymentGatewayId, unknown>>;
  /** Exists only to order at one table; its token never stays on the device. */
  only_dinein?: boolean;
  /** Orders for others at the point of sale. */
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
  /** The last time that the customer agreed to rate the app. */
  ratingAppDialogShownTimestamp?: Timestamp | null;
  device?: { pushToken?: string; userId?: string; timestamp?: string };

  /** The code on the kiosk member card: its end is in seconds unless it has thirteen digits. */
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

/** A sign-in under way. */
export interface NewCustomer {
  mobile: string;
  email?: string;
  gateway?: 'sms';
  /** A code has to be asked for. */
  createOneTimePass?: boolean;
  /** The code as typed. */
  password?: string | null;
  firebase_id_token?: string | null;
  resend?: boolean;
}
