import type { ApiResult } from './api-result';
import type { CartCustomerOption, CheckboxPromotion } from './cart';
import type { Customer } from './customer';
import type { InvoiceData } from './invoice';
import type { Coupon } from './loyalty';
import type { PaymentGatewayId } from './payment';
import type { CartProduct } from './product';
import type { Amount, Timestamp } from './scalars';

export type OrderStatus = 'pendingPayment' | 'processingPayment' | 'pending' | 'processing' | 'complete' | 'canceled';

/** An order of the customer; `order_id` is unique within its store. */
export interface Order {
  order_id: string;
  store_id: string;
  short_order_id?: string;
  timestamp: Timestamp;
  updated_timestamp?: Timestamp;
  time_sent?: Timestamp;
  time_accepted_rejected?: Timestamp;
  payment_timestamp?: Timestamp;
  rated?: boolean;
  platform?: string;

  status: OrderStatus;
  rejectionReason?: string;
  /** Minutes when it is all digits, else a text to show as it is. */
  deliveryTime?: string;
  /** What the delivery service reports. */
  ds_status?: string;
  ds_info?: { pickup_time_eta?: Timestamp; dropoff_time_eta?: Timestamp };

  pickup?: boolean;
  dinein?: boolean;
  carTakeAwayPlateNumber?: string;
  carTakeAwayComments?: string;
  dinein_table_id?: string;
  dinein_table_name?: string;
  table_id?: string;
  table_name?: string;
  table_alt_dinein?: boolean;
  preorder?: boolean;
  preorder_day?: string;
  preorder_time?: string;
  preorderAcceptDisableDeliveryTime?: boolean;
  preorderAcceptDisablePickupTime?: boolean;

  firstName?: string;
  lastName?: string;
  mobile?: string;
  formatted_address?: string;
  doorbellname?: string;
  floor?: string;
  altPhone?: string;
  company?: string;
  /** On the address; those on the order are `generalComments`. */
  comments?: string;
  userLat?: number;
  userLng?: number;
  fixed_address_id?: string;
  fixed_address_name?: string;
  fixed_address_type?: string;
  generalComments?: string;
  customerInvoice?: Partial<InvoiceData>;
  migration_customer_id?: string;

  selectedPaymentMethodID?: PaymentGatewayId | 'pre_cash' | 'pre_mobilePOS';
  payment_id?: string;
  refund?: { refund_id?: string; amount?: Amount };
  subtotal?: Amount;
  discount_amount?: Amount;
  deliveryCost?: Amount;
  grand_total?: Amount;
  cartCustomOptionsTotalPrice?: Amount;
  cartCustomOptions?: CartCustomerOption[];
  coupons?: Coupon[];
  /** The offers that were ticked for it. */
  checkboxPromotions?: CheckboxPromotion[];
  reservation_id?: string;
  kiosk_one_time_password?: string;
  kiosk_expiration_timestamp?: Timestamp;

  /** Only in the answer to a request for this one order. */
  products?: CartProduct[];
}

export interface OrderRequest {
  store_id: string;
  firstName?: string;
  lastName?: string;
  group: string;
  selectedLanguage: string;
  baseLanguage: string;
  generalComments?: string;
  pickup: boolean | null;
  dinein: boolean | null;
  dinein_table_id: string | null;
  dinein_table_name: string | null;
  /** Only for a take-away that is brought to a car. */
  carTakeAwayPlateNumber?: string;
  carTakeAwayComments?: string;
  deliveryCost: Amount;
  versionNumber: string;
  checkboxPromotions?: CheckboxPromotion[];
  cartCustomOptions: CartCustomerOption[];
  coupons: Coupon[];
  cart: CartProduct[];
  customerInvoice: Partial<InvoiceData>;
  selectedPaymentMethodID: PaymentGatewayId;
  paymentTimestamp: '';

  /** The address, which an order that is not delivered leaves empty. */
  address_id?: string;
  address_unverified?: boolean;
  floor?: string;
  company?: string;
  company_manager?: string;
  comments?: string;
  userLat?: number | '';
  userLng?: number | '';
  formatted_address?: string;
  postCode: string | null;
  doorbellname?: string;
  altPhone?: string;

  platform: string;
  timezone: string;
  preorder: boolean;
  preorder_day: string;
  preorder_time: string;
  preorderAcceptDisableDeliveryTime: boolean;
  preorderAcceptDisablePickupTime: boolean;
  migration_customer_id: string | null;

  /** Only for a booked service; the day in seconds since the epoch. */
  reservation_hour?: string;
  reservation_day?: number | '';
  reservation_table_id?: string | null;

  channel: string;
}

/** An order that is on its way to the server, until it is known what has become of it. */
export interface InFlightOrder {
  request: OrderRequest;
  customer_id: string;
  grand_total: Amount;
  /** The orders that the customer had at this store before; null when they weren't known. */
  earlier: string[] | null;
  /** How often it was sent, and when last. */
  posts: number;
  sent_at: number;
  /** The customer was told that it has failed, which nobody knows for certain. */
  lost?: boolean;
  /** It is made, and has only to be shown: sent again, it would be made twice. */
  made?: CreateOrderResponse;
}

export interface CreateOrderResponse extends ApiResult {
  orderItem?: Order;
  updatedCustomer?: Customer;
  /** The server asks for the same order once more. */
  retry?: boolean;
}
