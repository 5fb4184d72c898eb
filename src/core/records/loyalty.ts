import type { Customer } from './customer';
import type { Amount, Timestamp } from './scalars';
import type { TextsByLanguage } from './texts';

export type DiscountType = 'percent' | 'combined' | 'fixed' | 'free_product';

/** What a coupon takes off: `discount_percent` and `discount_fixed` are the two parts of a "combined" one. */
export interface Discount {
  discountType?: DiscountType;
  discount?: Amount;
  discount_percent?: Amount;
  discount_fixed?: Amount;
}

export type CouponStatus = 'active' | 'used' | 'expired' | 'outdated' | 'canceled' | 'pending_confirmation';

export interface Coupon extends Discount {
  /** Identity and time of creation. */
  timestamp: Timestamp;
  status?: CouponStatus;
  /** Where it is redeemed; missing means online. */
  use_type?: 'online' | 'instore' | 'third_party' | '';
  type?: string;
  description?: string;
  product_id?: string;
  /** Name of the free product. */
  product?: string;
  /** Its badge shows `tag_comment` instead of the word for free. */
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
  /** What the coupon cost when it was bought with points. */
  points?: number;
  kiosk?: boolean;
  only_kiosk?: boolean;
  kiosk_one_time_password?: string;
  /** Seconds, or milliseconds when it has 13 digits. */
  kiosk_expiration_timestamp?: Timestamp;
  /** The customer's tick: apply it to this order. */
  couponCheckbox?: boolean;
  /** The server's verdicts against the present cart. */
  validDate?: boolean;
  validDateException?: boolean;
  preorderValidDateException?: boolean;
  validCombo?: boolean;
  validMinOrder?: boolean;
  /** On a friend's coupon: the sender already has his own coupon for it. */
  sender_reward_taken?: boolean;
}

/** A rule from which a customer may take a coupon, for free or for points. */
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
  /** "all", or the one store where it is valid. */
  store_id?: string;
  points?: number;
  only_kiosk?: boolean;
  only_apps_redeem?: boolean;
  checkDeviceIdCouponStatus?: boolean;
  /** The device must be near the store. */
  gps_check?: boolean;
  rule_already_used?: boolean;
  /** The coupon already taken, or one for each store. */
  ruleAlreadyUsedCouponTimestamp?: string | { store_id: string; timestamp: Timestamp }[];
}

/** Tells which coupon the customer earns with this order for the next one. */
export interface OrderCouponRule extends Discount {
  createForOnlyDeliveryOrder?: boolean;
  createForOnlyTakeawayOrder?: boolean;
  createForOnlyDineinOrder?: boolean;
  /** Order total, without tips for the courier, from which the coupon is given. */
  creationMinOrder?: Amount;
  product_id?: string;
  classic_offer_product?: boolean;
  description?: string;
}

/** A coupon code that waits to be sent over the customer's channel. */
export interface CouponCodeCheck {
  timestamp: number | null;
  coupon_code: string | null;
  type: 'coupon_rule_id' | 'affiliate_coupon_code' | 'partner_coupon_id' | '';
}

/** Something that the customer can take for points. */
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
  /** Only customers with one of these card levels may take it. */
  loyaltyCardLevelsActive?: boolean;
  loyaltyCardLevels?: string[];
  /** The customer's progress, worked out on the device: 0 to 100. */
  user_points_percent?: number;
}

/** What a customer has to spend, and the coupons that they know of. */
export interface Purse {
  active: number;
  coupons: Pick<Coupon, 'timestamp' | 'points'>[] | null;
}

/** A reward that was asked for. Until there is an answer nobody knows whether it was taken. */
export interface RewardUnderWay {
  customer_id: string;
  reward: Reward;
  /** What the customer had. */
  before: Purse;
  sent_at: number;
}

export interface UserPoints {
  pointsSystem?: {
    /** To spend now. */
    active?: number;
    /** Earned, but not yet to spend. */
    pending?: number;
    used?: number;
    expired?: number;
    canceled?: number;
    /** All that were ever earned. */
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
  /** The points at which the level is reached. */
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
  /** "coffee" and "burger" have cards with icons of their own. */
  product_type?: string;
  /** Stamps that fill the card. */
  target_quantity?: number;
  title?: TextsByLanguage;
  description?: TextsByLanguage;
  image?: string;
  activeFrom?: Timestamp;
  activeTo?: Timestamp;
}

/** One stamp: a purchase that counts for a campaign. */
export interface LoyaltyProduct {
  timestamp: Timestamp;
  loyalty_product_rule_id?: string;
  type?: string;
  /** Only "active" ones count. */
  status?: string;
  purchase_timestamp?: Timestamp;
  expiration_date?: Timestamp;
}

export interface UserRanking {
  /** 1 is first. */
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
