import type { Address, DeliveryArea, DeliveryTerms } from './address';
import type { ApiResult } from './api-result';
import type { Customer } from './customer';
import type { TextsByLanguage } from './texts';

export type OrderType = 'delivery' | 'takeaway' | 'dinein' | 'altdinein';

/** Delivery methods that customers choose from. */
export type DeliveryMode = 'delivery' | 'take-away' | 'car-take-away' | 'dine-in';

export interface DineInTable {
  table_id: string;
  /** Store of the table. The app adds it when the customer selects the table. */
  store_id?: string;
  name?: string;
  alt_dinein?: boolean;
  /** Mobile number of the account that belongs to the table. */
  connected_mobile?: string;
  /** Set if the table stands for a staff member with whom customers book services. */
  reservation_table_id?: string;
  user_name?: TextsByLanguage;
}

/** Store that delivers to the checked address, with the terms of its delivery area. */
export interface ValidStore extends DeliveryTerms {
  store_id: string;
  calculation_type?: 'radius' | 'path';
}

export interface AddressCheckResponse extends ApiResult {
  /** Empty or missing if no store delivers to the address. */
  validStores?: ValidStore[];
  deliveryAreas?: DeliveryArea[];
  updated_customer?: Customer;
  updated_address?: Address;
}

export interface FixedPointAddress {
  fixed_address_id: string;
  name?: string;
  /** A "meeting_point" needs neither floor nor doorbell name. */
  type?: string;
  address?: Address;
  /** Distance from the customer by road, in kilometres. Missing until it is calculated; never 0. */
  estimatedDistanceFromClientGps?: number;
  // The following fields are set only if a deep link to the meeting point was opened.
  image?: string;
  order_comments?: string;
  coupon_description?: string;
  coupon_rule_id?: string;
  firstName?: string;
  lastName?: string;
}

/** Selected day and time of a preorder. */
export interface PreorderDate {
  /** "DD-MM-YYYY" */
  date: string;
  /** "HH:mm" */
  hour: string;
  selectedMethod: 'delivery' | 'takeaway';
  preorderAcceptDisableDeliveryTime?: boolean;
  preorderAcceptDisablePickupTime?: boolean;
}

export interface PreorderDay {
  /** "DD-MM-YYYY" */
  day: string;
  /** Times in the format "HH:mm". */
  time_slots: string[];
  day_schedule?: { active?: boolean; schedule_comment?: string };
  /** Time of all preorders for this day. If it is set, customers don't choose a time. */
  preorderAcceptDeliveryDefaultTime?: string;
  preorderAcceptPickupDefaultTime?: string;
}

/** A list is missing if the store takes no preorders of this order type. */
export interface PreorderDays {
  preorder_delivery_days?: PreorderDay[];
  preorder_pickup_days?: PreorderDay[];
}

export interface PreorderResponse extends ApiResult, PreorderDays {
  store_schedule_status?: { preorder_status?: boolean; schedule_comments?: string };
  /** True if customers choose only the day of a preorder, not the time. */
  preorderAcceptDisableDeliveryTime?: boolean;
  preorderAcceptDisablePickupTime?: boolean;
}
