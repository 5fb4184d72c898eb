import type { Customer } from './customer';
import type { Amount, Numeric, Timestamp } from './scalars';
import type { TextsByLanguage } from './texts';

export type DiscountType = 'percent' | 'combined' | 'fixed' | 'free_product';

/** Discount of a coupon. `discount_percent` and `discount_fixed` are the two parts of a "combined" discount. */
export interface Discount {
  discountType?: DiscountType;
  discount?: Amount;
  discount_percent?: Amount;
  discount_fixed?: Amount;
}

export type CouponStatus = 'active' | 'used' | 'expired' | 'outdated' | 'canceled' | 'pending_confirmation';

export interface Coupon extends Discount {
  /** Time of creation, which also serves as id. */
  timestamp: Timestamp;
  status?: CouponStatus;
  /** Place of use. Missing or empty means "online". */
  use_type?: 'online' | 'instore' | 'third_party' | '';
  type?: string;
  description?: string;
  product_id?: string;
  /** Name of the free product. */
  product?: string;
  /** True if the badge shows `tag_comment` instead of "free". */
  classic_offer_product?: boolean;
  tag_comment?: string;
  label?: unknown;
  appliesToOrderGreaterThan?: Amount;
  ignoreMinOrder?: boolean;
  activeFrom?: Timestamp;
  activeTo?: Timestamp;
  use_timestamp?: Timestamp;
  instore_use_timestamp?: Timestamp;
  order_id?: string;
  short_coupon_code?: string;
  third_party_code?: string;
  single_store_use?: boolean;
  store_id?: string;
  preorder_only?: boolean;
  online_payment_only?: boolean;
  only_mobile_apps?: boolean;
  delivery_only?: boolean;
  takeaway_only?: boolean;
  dinein_only?: boolean;
  /** Points that the customer paid for the coupon. */
  points?: number;
  kiosk?: boolean;
  only_kiosk?: boolean;
  kiosk_one_time_password?: string;
  /** Seconds, or milliseconds if the number has 13 digits. */
  kiosk_expiration_timestamp?: Timestamp;
  /** True if the customer has selected the coupon for this order. */
  couponCheckbox?: boolean;
  // The server sets the following fields when it checks whether the coupon is valid for the current cart.
  validDate?: boolean;
  validDateException?: boolean;
  preorderValidDateException?: boolean;
  /** False if the coupon can't be combined with the customer's other choices. */
  validCombo?: boolean;
  validMinOrder?: boolean;
  /** For a friend's coupon: true if the customer who sent the invitation has already got their own coupon. */
  sender_reward_taken?: boolean;
}

/** Rule by which customers can get a coupon, for free or for points. */
export interface CouponRule extends Discount {
  id: string;
  active?: boolean;
  description?: string;
  image?: string;
  tag_comment?: string;
  loyalty_offer?: boolean;
  showProductDescriptionOnApps?: boolean;
  productDescription?: string;
  label?: unknown;
  appliesToOrderGreaterThan?: Amount;
  activeFrom?: Timestamp;
  activeTo?: Timestamp;
  /** Id of the only store that accepts the coupon, or "all". */
  store_id?: string;
  points?: number;
  only_kiosk?: boolean;
  only_apps_redeem?: boolean;
  checkDeviceIdCouponStatus?: boolean;
  /** True if the customer must be near the store. */
  gps_check?: boolean;
  rule_already_used?: boolean;
  /** Timestamp of the coupon that the customer already got by this rule, or one timestamp for each store. */
  ruleAlreadyUsedCouponTimestamp?: Timestamp | { store_id: string; timestamp: Timestamp }[];
}

/** Coupon that the customer gets with the current order and can use for the next one. */
export interface OrderCouponRule extends Discount {
  createForOnlyDeliveryOrder?: boolean;
  createForOnlyTakeawayOrder?: boolean;
  createForOnlyDineinOrder?: boolean;
  /** Total that the order must reach, so that the customer gets the coupon. Tips for the courier don't count. */
  creationMinOrder?: Amount;
  product_id?: string;
  classic_offer_product?: boolean;
  description?: string;
}

/** Coupon code that still has to be sent on the customer's WebSocket. */
export interface CouponCodeCheck {
  timestamp: number | null;
  coupon_code: string | null;
  type: 'coupon_rule_id' | 'affiliate_coupon_code' | 'partner_coupon_id' | '';
}

export interface Reward {
  title?: string;
  image?: string;
  points?: number;
  active?: boolean;
  kiosk?: boolean;
  only_kiosk?: boolean;
  type?: string;
  third_party_description?: string;
  third_party_url?: string;
  tag_comment?: string;
  loyalty_offer?: boolean;
  showProductDescriptionOnApps?: boolean;
  productDescription?: string;
  appliesToOrderGreaterThan?: Amount;
  delivery_only?: boolean;
  takeaway_only?: boolean;
  dinein_only?: boolean;
  store_id?: string;
  product_id?: string;
  products?: string[];
  /** True if only customers with one of the `loyaltyCardLevels` can get the reward. */
  loyaltyCardLevelsActive?: boolean;
  loyaltyCardLevels?: string[];
  /** Percentage of the required points that the customer has, from 0 to 100. Calculated by the app. */
  user_points_percent?: number;
}

/** A customer's usable points and coupons. `coupons` is null until the list has loaded. */
export interface RewardBalance {
  active: number;
  coupons: Pick<Coupon, 'timestamp' | 'points'>[] | null;
}

/** Requested reward. Until the response arrives, it is unknown whether the customer has got the reward. */
export interface InFlightReward {
  customer_id: string;
  reward: Reward;
  /** Points and coupons of the customer before the request. */
  before: RewardBalance;
  sent_at: number;
}

export interface UserPoints {
  pointsSystem?: {
    /** Points that can be used now. */
    active?: number;
    /** Earned points that can't be used yet. */
    pending?: number;
    used?: number;
    expired?: number;
    canceled?: number;
    /** All points ever earned. */
    total?: number;
  };
  records?: PointsRecord[];
}

export interface PointsRecord {
  timestamp: Timestamp;
  type?: 'order' | 'instore_order' | 'login_register';
  points?: number;
  used_points?: number;
  order_id?: string;
  status?: 'active' | 'pending' | 'canceled' | 'expired';
  expiration?: Timestamp;
}

/** The rule of type "order" gives `points_ratio` points for every `amount_ratio` euros. */
export interface PointsRule {
  type?: string;
  points_ratio?: number;
  amount_ratio?: number;
  title?: string;
  description?: string;
  image?: string;
}

export interface LoyaltyCardLevel {
  id: string;
  name?: TextsByLanguage;
  /** Points that are needed for the level. */
  points: number;
}

/** The group's stamp cards. */
export interface LoyaltyCampaigns {
  rules?: LoyaltyProductRule[];
  coupon_rules?: CouponRule[];
}

export interface LoyaltyProductRule {
  loyalty_product_rule_id: string;
  active?: boolean;
  /** "coffee" and "burger" have their own icons. */
  product_type?: string;
  /** Number of stamps on a full card. */
  target_quantity?: Numeric;
  title?: TextsByLanguage;
  description?: TextsByLanguage;
  image?: string;
  activeFrom?: Timestamp;
  activeTo?: Timestamp;
}

/** Stamp on a customer's stamp card. */
export interface LoyaltyProduct {
  timestamp: Timestamp;
  loyalty_product_rule_id?: string;
  type?: string;
  /** Only stamps with the status "active" count. */
  status?: string;
  purchase_timestamp?: Timestamp;
  expiration_date?: Timestamp;
}

export interface UserRanking {
  /** Position in the ranking; 1 is the best. */
  rank: number;
  total_products: number;
}

export interface HallOfFameEntry {
  rank: number;
  customer_id: string;
  firstName?: string;
  lastName?: string;
  profile_image?: Customer['profile_image'];
  products?: number;
}
