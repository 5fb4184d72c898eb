import type { Address } from './address';
import type { ApiResult } from './api-result';
import type { GroupApp } from './group';
import type { Coupon, OrderCouponRule } from './loyalty';
import type { PaymentGatewayId } from './payment';
import type { CartProduct, Product } from './product';
import type { Amount, Timestamp } from './scalars';
import type { Store } from './store';
import type { TextsByLanguage } from './texts';

/** An extra of the whole order, such as a tip or a bag, with the customer's choices in it. */
export interface CartCustomOption {
  timestamp: Timestamp;
  title?: string;
  translations?: { title?: TextsByLanguage; description?: TextsByLanguage };
  description?: string;
  type: 'checkbox' | 'radio' | 'text' | 'plasticTax' | 'plastic_bag_with_limit';
  /** Marks the built-in options. */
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
  /** The order amount that one bag serves. */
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
  /** Limits the choice to a time of day: the days of the two moments do not count. */
  enableShowPeriod?: boolean;
  start_timestamp?: Timestamp;
  stop_timestamp?: Timestamp;
  outOfPeriod?: boolean;
  /** Lifts that limit while one of these choices of another option is selected. */
  ignoreShowPeriodWhenOptionObject?: { option_timestamp: Timestamp; choices: { timestamp: Timestamp }[] };
}

/** A custom option as the server takes it: the chosen choices only. */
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

/** What one section of the cart says about the order at checkout. */
export interface CompleteOrderValidationEntry {
  id: CheckoutSection;
  valid: boolean;
  /** Translation keys or finished texts; the customer sees the first. */
  errorMessages: string[];
  /** The prompt to open when the section fails. */
  modal?: 'loginModal' | 'selectDeliveryMethodModal';
  isRequired?: boolean;
  isRequiredOptions?: CartCustomOption[];
  minOrderOptions?: CartCustomOption[];
  openActiveCouponAlert?: boolean;
}

/** A promotion that the customer opts into. */
export interface CheckboxPromotion {
  promo_id: string;
  descriptionCheckbox?: string;
  /** The customer's tick. */
  promoCheckbox?: boolean;
  /** A ticked coupon excludes the promotion. */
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
interface PriceTotals {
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
  /** By VAT level. */
  vatLevelsTotals?: Record<string, Amount>;
  vat_total?: string;
}

export interface CartPrices extends PriceTotals {
  /** Empty unless the order is delivered. */
  deliveryCost: number | '';
  minOrder?: Amount;
  /** What is still missing, with two decimals. */
  amountToMinimumOrder: string | null;
  currentOrderPoints?: number;
  /** A product's own delivery charge took the place of the area's. */
  deliveryCostReplacedWithPrdMaxDeliveryCharge?: boolean;
  /** How many bags the grand total holds at a store that counts them by it. */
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
  /** What has changed in the configuration since the device read it. */
  groupAppUpdatedAttributes?: Partial<GroupApp>;
  storeUpdatedAttributes?: Partial<Store>;
}
