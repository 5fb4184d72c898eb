import type { Address } from './address';
import type { ApiResult } from './api-result';
import type { GroupApp } from './group';
import type { Coupon, OrderCouponRule } from './loyalty';
import type { PaymentGatewayId } from './payment';
import type { CartProduct, Product } from './product';
import type { Amount, Timestamp } from './scalars';
import type { Store } from './store';
import type { TextsByLanguage } from './texts';

/** Option for the whole order, such as a tip or a bag, with the customer's choices. */
export interface CartCustomOption {
  timestamp: Timestamp;
  title?: string;
  translations?: { title?: TextsByLanguage; description?: TextsByLanguage };
  description?: string;
  type: 'checkbox' | 'radio' | 'text' | 'plasticTax' | 'plastic_bag_with_limit';
  /** Name of a built-in option. Other options have none. */
  preNameId?: 'delivery_tip' | 'plastic_bag_tax' | 'plastic_wrapper_tax' | 'plastic_bag_with_limit';
  position?: number;
  active?: boolean;
  only_kiosk?: boolean;
  onlinePaymentOnly?: boolean;
  pickupOnly?: boolean;
  deliveryOnly?: boolean;
  showInDinein?: boolean;
  isRequired?: boolean;
  qtyEnabled?: boolean;
  minOrderCheckChoices?: boolean;
  do_not_print_title?: boolean;
  deliveryTipButtonsDesign?: boolean;
  enviromental_fee_translations?: boolean;
  /** Order amount per bag. Only full amounts count: if it is 10, an order for 25 euros has two bags. */
  step_price_total?: Amount;
  choices?: CartCustomOptionChoice[];
}

export interface CartCustomOptionChoice {
  timestamp: Timestamp;
  title?: string;
  translations?: { title?: TextsByLanguage };
  price?: Amount;
  qty?: number;
  min?: number;
  max?: number;
  selected?: boolean;
  text?: string;
  minOrder?: Amount;
  totalPrice?: Amount | null;
  /**
   * True if the choice is available only between `start_timestamp` and `stop_timestamp`. Both stand for a time of day;
   * their date is ignored.
   */
  enableShowPeriod?: boolean;
  start_timestamp?: Timestamp;
  stop_timestamp?: Timestamp;
  outOfPeriod?: boolean;
  /** Choices of another option. While one of them is selected, this choice is available at any time of day. */
  ignoreShowPeriodWhenOptionObject?: { option_timestamp: Timestamp; choices?: { timestamp: Timestamp }[] };
}

/** `CartCustomOption` as it is sent with an order. It contains only the selected choices. */
export interface CartCustomerOption extends Pick<
  CartCustomOption,
  | 'title'
  | 'preNameId'
  | 'onlinePaymentOnly'
  | 'timestamp'
  | 'type'
  | 'isRequired'
  | 'do_not_print_title'
  | 'minOrderCheckChoices'
  | 'position'
> {
  choices: Pick<
    CartCustomOptionChoice,
    'title' | 'timestamp' | 'price' | 'qty' | 'totalPrice' | 'selected' | 'text' | 'minOrder'
  >[];
}

export type CheckoutSection =
  | 'cart'
  | 'cart-lines'
  | 'customer-info'
  | 'delivery-method-address'
  | 'delivery-info'
  | 'payments-methods'
  | 'invoice'
  | 'cart-custom-options'
  | 'cart-prices'
  | 'active-coupons';

/** Result of validating one section of the cart. */
export interface CompleteOrderValidationEntry {
  id: CheckoutSection;
  valid: boolean;
  /** Messages as translation keys or plain texts. The customer sees only the first message. */
  errorMessages: string[];
  /** Popup to open if the section is not valid. */
  modal?: 'loginModal' | 'selectDeliveryMethodModal';
  isRequired?: boolean;
  isRequiredOptions?: CartCustomOption[];
  minOrderOptions?: CartCustomOption[];
  openActiveCouponAlert?: boolean;
}

export interface CheckboxPromotion {
  promo_id: string;
  descriptionCheckbox?: string;
  /** True if the customer has selected the promotion. */
  promoCheckbox?: boolean;
  /** True if a selected coupon excludes the promotion. */
  couponSelected?: boolean;
  onlinePaymentOnly?: boolean;
  pickupOnly?: boolean;
  /** Only for payment with a meal voucher card. */
  ticketRestaurantCardOnly?: boolean;
}

/** A promotion that applies to the signed-in customer. */
export interface CustomerPromotion {
  description?: string;
  exclusiveMobilesActive?: boolean;
  /** Ids of categories and products. */
  appliesToCategoriesOrProducts?: { id: string }[];
}

/** The totals that the server sends and the cart shows. */
export interface PriceTotals {
  subtotal?: Amount;
  grand_total?: Amount;
  grand_total_without_delivery_tips?: Amount;
  cartCustomOptionsTotalPrice?: Amount;
  cartCustomOptionsTotalPriceWithoutTipsAndWrapperTax?: Amount;
  deliveryTipsTotal?: Amount;
  wrapperTaxTotal?: Amount;
  discount_amount?: Amount;
  subTotalNoPromos?: Amount;
  subtotalOfOmittedProductsFromMinOrder?: Amount;
  subtotalOfOmittedCartCustomOptionsFromMinOrder?: Amount;
  points_deducted_from_coupon?: number;
  /** Totals by VAT level. */
  vatLevelsTotals?: Record<string, Amount>;
  vat_total?: string;
}

export interface CartPrices extends PriceTotals {
  /** Empty text for take-away and dine-in orders. */
  deliveryCost: number | '';
  minOrder?: Amount;
  /** Amount missing to reach `minOrder`, with two decimals; null if nothing is missing. */
  amountToMinimumOrder: string | null;
  currentOrderPoints?: number;
  /** True if `extra_delivery_charge` of a product replaced the delivery cost of the area. */
  deliveryCostReplacedWithPrdMaxDeliveryCharge?: boolean;
  /** Number of bags that the grand total includes. Set only if the number depends on the order amount. */
  bagsByAmount?: number;
}

export interface FinalPriceRequest {
  store_id: string;
  group: string;
  baseLanguage: string;
  selectedLanguage: string;
  pickup: boolean | null;
  dinein: boolean | null;
  dinein_table_id: string | null;
  deliveryCost: Amount;
  checkboxPromotions: CheckboxPromotion[];
  cartCustomOptions: CartCustomerOption[];
  coupons: Coupon[] | null;
  cart: CartProduct[];
  preorder: boolean;
  preorder_day: string;
  preorder_time: string;
  migration_customer_id: string | null;
  selectedPaymentMethodID?: PaymentGatewayId;
  selectedAddress: Address | null;
  freeDeliveryCostOverAmount: boolean;
  recommended_products: Product[];
  platform: 'mobile' | 'web';
  catalogZeroPricesMode: boolean | null;
  customer_id: string | null;
  orderCouponRules: OrderCouponRule[] | null;
  onlyDineInUser: boolean | null;
}

export interface FinalPriceResponse extends ApiResult, PriceTotals {
  cart?: CartProduct[];
  coupons?: Coupon[];
  customerPromotions?: CustomerPromotion[];
  checkboxPromotions?: CheckboxPromotion[];
  orderCouponRules?: OrderCouponRule[];
  storeNetworkConnected?: boolean;
  ignoreMinOrder?: boolean;
  freeDeliveryCostOverAmount?: boolean;
  points?: number;
  recommended_products?: Product[];
  /** Fields of the group and the store that have changed since the app loaded them. */
  groupAppUpdatedAttributes?: Partial<GroupApp>;
  storeUpdatedAttributes?: Partial<Store>;
}
