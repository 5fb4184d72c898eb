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
  /** True if the method is shown, but can't be selected at the moment. */
  disable_payment_gateway?: boolean;
  /** True if customers can save cards. */
  tokenization?: boolean;
  /** Merchant account. Each gateway uses one of these three fields. */
  publicKey?: string;
  PosId?: string;
  mid?: string;
  /** Host of the payment page, if it is not the group's own domain. */
  url?: string;
  cards?: Partial<Record<CardBrand, boolean>>;
  /** Text about the security of payments. */
  paymentsSecurity?: TextsByLanguage;
  only_delivery?: boolean;
  only_takeaway?: boolean;
  only_dinein?: boolean;
  /**
   * For payment methods that are available only at tables: `dinein_visitors` says whether guests may use the method,
   * `dinein_users` whether signed-in customers may. Either can be limited to devices in the store's network.
   */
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

export interface StorePaymentGateway extends PaymentGatewayConfig {
  id: PaymentGatewayId;
  store_id: string;
}

export interface SavedCard {
  /** Id of the card in selection lists. */
  timestamp?: Timestamp;
  /** Masked card number. */
  number?: string;
  cardType?: { Name?: string };
  bank?: string;
  expiry?: Timestamp;
  /** True for a meal voucher card. */
  ticketRestaurant?: boolean;
  /** Missing on cards saved through "viva". */
  paymentGateway?: PaymentGatewayId;
  paymentGatewayLabel?: string;
  viva3ds?: boolean;
  selected?: boolean;
  /** True if the card must be saved again before it can be used. */
  invalid?: boolean;
  stores?: SavedCardStore[];
}

/** Store that can charge the card. */
export interface SavedCardStore {
  store_id: string;
  store_name?: string;
  /** Merchant account. All gateways use this field. */
  publicKey?: string;
  billingInfo?: BillingInfo;
  timestamp?: Timestamp;
  /** Token of the card. Each gateway uses one of these three fields. */
  token?: string;
  transaction_id?: string;
  TransactionId?: string;
}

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
  /** Delivery address on one line. It replaces the fields above if the customer uses it as billing address, too. */
  order_formatted_address?: string;
}

export interface BillingInfoResponse extends ApiResult {
  /** Billing address for each payment gateway, in the format that its bank requires. */
  banks?: Partial<Record<PaymentGatewayId, BillingInfo>>;
  /** Address as the server understood it. The customer has to confirm it. */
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

/** Payment with a saved card that the customer still has to confirm on a 3-D Secure page. */
export interface PendingCardPayment {
  order_id: string;
  store_id: string;
  last_payment_timestamp: Timestamp;
}
