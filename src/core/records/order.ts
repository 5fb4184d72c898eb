import type { ApiResult } from './api-result';
import type { CartCustomerOption, CheckboxPromotion } from './cart';
import type { Customer } from './customer';
import type { InvoiceData } from './invoice';
import type { Coupon } from './loyalty';
import type { PaymentGatewayId } from './payment';
import type { CartProduct } from './product';
import type { Amount, Timestamp } from './scalars';

export type OrderStatus = 'pendingPayment' | 'processingPayment' | 'pending' | 'processing' | 'complete' | 'canceled';

/** Order of the customer. `order_id` is unique only within its store. */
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
  /** Number of minutes, if the text has only digits. Any other text is shown unchanged. */
  deliveryTime?: string;
  /** Status from the delivery service. */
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
  /** Comments on the address. Comments on the order are in `generalComments`. */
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
  /** Promotions that the customer selected for the order. */
  checkboxPromotions?: CheckboxPromotion[];
  reservation_id?: string;
  kiosk_one_time_password?: string;
  kiosk_expiration_timestamp?: Timestamp;

  /** Only in the response of `getUserOrderDetails`. */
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
  /** Only for a take-away order that is brought to the customer's car. */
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

  /** Fields of the address. They are empty unless the order is a delivery. */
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

  /** Only for a booked service. The day is in seconds since the epoch. */
  reservation_hour?: string;
  reservation_day?: number | '';
  reservation_table_id?: string | null;

  channel: string;
}

/** Order that was sent, or is about to be sent, and whose result is not known yet. */
export interface InFlightOrder {
  request: OrderRequest;
  customer_id: string;
  grand_total: Amount;
  /** Ids of the customer's other orders at this store. Null if they were unknown when this order was sent. */
  earlier: string[] | null;
  /** Number of attempts to send the order, and time of the last one. */
  posts: number;
  sent_at: number;
  /** True if the customer was told that the order failed, although the server may have received it. */
  lost?: boolean;
  /**
   * Set if the server has accepted the order, but the app has not shown the result yet. Don't send such an order again,
   * because it would be made twice.
   */
  made?: CreateOrderResponse;
}

export interface CreateOrderResponse extends ApiResult {
  orderItem?: Order;
  updatedCustomer?: Customer;
  /** True if the app has to send the same order again. */
  retry?: boolean;
}
