import type { ApiResult } from './api-result';
import type { Timestamp } from './scalars';
import type { TextsByLanguage } from './texts';

export type PaymentGatewayId =
  | 'cash'
  | 'mobilePOS'
  | 'viva'
  | 'piraeus'
  | 'nexi'
  | 'alpha'
  | 'eurobank'
  | 'sumup'
  | 'mypos'
  | 'ethniki'
  | 'nbg_simplify'
  | 'paypal'
  | 'klarna'
  | 'braintree';

export interface PaymentGatewayConfig {
  active?: boolean;
  adminOnly?: boolean;
  customerOnly?: boolean;
  /** Shown, but not selectable for the time being. */
  disable_payment_gateway?: boolean;
  /** Cards can be saved and used again. */
  tokenization?: boolean;
  /** The merchant account: one of these three, depending on the gateway. */
  publicKey?: string;
  PosId?: string;
  mid?: string;
  /** Host of the payment page where it is not the group's own domain. */
  url?: string;
  cards?: Partial<Record<CardBrand, boolean>>;
  /** How it keeps payments safe. */
  paymentsSecurity?: TextsByLanguage;
  only_delivery?: boolean;
  only_takeaway?: boolean;
  only_dinein?: boolean;
  /** Who may pay at a table with a method that is kept for tables. */
  dinein_visitors?: { all_visitors?: boolean; only_network_visitors?: boolean };
  dinein_users?: { all_users?: boolean; only_network_users?: boolean };
}

export type CardBrand =
  | 'visa'
  | 'mastercard'
  | 'maestro'
  | 'discover'
  | 'diners'
  | 'american'
  | 'googlePay'
  | 'applePay'
  | 'googlePayTransparent'
  | 'applePayTransparent';

export type PaymentGateways = Partial<Record<PaymentGatewayId, PaymentGatewayConfig>>;

/** A gateway taken out of its store's record, so that it names both. */
export interface StorePaymentGateway extends PaymentGatewayConfig {
  id: PaymentGatewayId;
  store_id: string;
}

export interface SavedCard {
  /** Identity in selection lists. */
  timestamp?: Timestamp;
  /** Masked. */
  number?: string;
  cardType?: { Name?: string };
  bank?: string;
  expiry?: Timestamp;
  /** A meal-voucher card. */
  ticketRestaurant?: boolean;
  /** Missing on cards saved through "viva". */
  paymentGateway?: PaymentGatewayId;
  paymentGatewayLabel?: string;
  viva3ds?: boolean;
  selected?: boolean;
  /** Must be saved again before it can pay. */
  invalid?: boolean;
  stores?: SavedCardStore[];
}

/** A store in which a card's token is valid. */
export interface SavedCardStore {
  store_id: string;
  store_name?: string;
  /** The merchant account, under this name for every gateway. */
  publicKey?: string;
  billingInfo?: BillingInfo;
  timestamp?: Timestamp;
  /** The token, under one of three names depending on the gateway. */
  token?: string;
  transaction_id?: string;
  TransactionId?: string;
}

/** The card holder's billing address. */
export interface BillingInfo {
  gateway_id?: PaymentGatewayId;
  CardHolderName?: string;
  billAddress?: string;
  billAddressNumber?: string;
  billZip?: string;
  /** English name of the country. */
  billCountry?: string;
  billCity?: string;
  billState?: string;
  formatted_mobile?: string;
  /** The delivery address on one line, checked in place of the fields above when both are the same. */
  order_formatted_address?: string;
}

export interface BillingInfoResponse extends ApiResult {
  /** The address in the form that each bank wants. */
  banks?: Partial<Record<PaymentGatewayId, BillingInfo>>;
  /** The server's reading, for the customer to confirm. */
  billingInfo?: {
    CardHolderName?: string;
    address?: string;
    postal_code?: string;
    city?: string;
    state?: string;
    countryCode?: string;
    gateway_id?: PaymentGatewayId;
  };
  mobile?: string;
}

/** A saved-card payment that waits for its 3-D Secure page. */
export interface PendingCardPayment {
  order_id: string;
  store_id: string;
  last_payment_timestamp: Timestamp;
}
