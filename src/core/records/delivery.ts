import type { Address, DeliveryArea, DeliveryTerms } from './address';
import type { ApiResult } from './api-result';
import type { Customer } from './customer';
import type { TextsByLanguage } from './texts';

export type OrderType = 'delivery' | 'takeaway' | 'dinein' | 'altdinein';

/** The ways to start an order. */
export type DeliveryMode = 'delivery' | 'take-away' | 'car-take-away' | 'dine-in';

export interface DineInTable {
  table_id: string;
  /** Where it stands; noted when the customer sits down. */
  store_id?: string;
  name?: string;
  alt_dinein?: boolean;
  /** The mobile number of the account that the table belongs to. */
  connected_mobile?: string;
  /** Set on the table of a staff member with whom a service is booked. */
  reservation_table_id?: string;
  user_name?: TextsByLanguage;
}

/** A store that delivers to the checked address, with the terms of the serving area. */
export interface ValidStore extends DeliveryTerms {
  store_id: string;
  calculation_type?: 'radius' | 'path';
}

export interface AddressCheckResponse extends ApiResult {
  /** Empty or left out where nobody delivers. */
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
  /** Kilometres by road, once measured; never 0. */
  estimatedDistanceFromClientGps?: number;
  /** The rest is known of a point that a link names. */
  image?: string;
  order_comments?: string;
  coupon_description?: string;
  coupon_rule_id?: string;
  firstName?: string;
  lastName?: string;
}

/** The chosen preorder slot; none means "order now". */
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
  /** "HH:mm" each */
  time_slots: string[];
  day_schedule?: { active?: boolean; schedule_comment?: string };
  /** The one hour of the day, which the customer then does not choose. */
  preorderAcceptDeliveryDefaultTime?: string;
  preorderAcceptPickupDefaultTime?: string;
}

export interface PreorderDays {
  preorder_delivery_days: PreorderDay[];
  preorder_pickup_days: PreorderDay[];
}

export interface PreorderResponse extends ApiResult, PreorderDays {
  store_schedule_status?: { preorder_status?: boolean; schedule_comments?: string };
  /** Preorders are taken by day only: the customer does not choose the hour. */
  preorderAcceptDisableDeliveryTime?: boolean;
  preorderAcceptDisablePickupTime?: boolean;
}
