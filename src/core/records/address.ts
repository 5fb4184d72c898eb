import type { Amount } from './scalars';

export interface Address {
  address_id?: string;
  formatted_address?: string;
  address_components?: AddressComponents;
  /** Position to which the courier goes. */
  userLat?: number;
  userLng?: number;
  googleLat?: number;
  googleLng?: number;
  /** True if the server could not confirm the typed address exactly. */
  unverified?: boolean;
  floor?: string;
  doorbellname?: string;
  company?: string;
  company_manager?: string;
  altPhone?: string;
  comments?: string;
  distance_by_store_id?: Record<string, StoreDistance>;
  /** Distance to each store in a straight line, in kilometres. The keys are `store_id`s. */
  radius_distance_by_store_id?: Record<string, number>;
  fixed_address_id?: string;
  fixed_address_name?: string;
  fixed_address_type?: string;
  migration_customer_id?: string;
}

export interface AddressComponents {
  street?: string;
  street_number?: string;
  postal_code?: string;
  city?: string | null;
  state?: string | null;
  region?: string | null;
  googleLat?: number;
  googleLng?: number;
  user_point_postal_code?: string;
}

export interface StoreDistance {
  /** Distance by road in kilometres. It can be 0. */
  distance: number;
  estimated?: boolean;
}

/** Minimum order and delivery cost within an area. Distances are in metres. */
export interface DeliveryTerms {
  minOrder?: Amount;
  /** Cost of a delivery. If `delivery_cost_per_kilometer_active` is true, cost of each kilometre or step. */
  deliveryCost?: Amount;
  delivery_cost_per_kilometer_active?: boolean;
  step_active?: boolean;
  step_distance?: number;
  charge_after_distance?: number;
  fixed_charge?: Amount;
  /**
   * If this is "levels", the distance is rounded up to a multiple of `step_distance`, or to whole kilometres if
   * `step_active` is false.
   */
  distance_charge_type?: string;
  free_delivery_over_amount?: number;
}

export interface DeliveryArea extends DeliveryTerms {
  timestamp: number | string;
  store_id?: string;
  store?: string;
  active?: boolean;
  /** Corners of the area as "latitude,longitude,latitude,longitude,…". */
  boundaries?: string;
  strokeColor?: string;
  fillColor?: string;
  fillOpacity?: number | string;
  showSchedule?: boolean;
  scheduleArray?: { day: string; schedule: string }[];
  scheduleComment?: string;
  comment?: string;
  fixed_address_id?: string;
  fixedAddressName?: string;
  address?: { userLat: number | string; userLng: number | string };
  /** True if the area includes the address. Set only in the response to an address check. */
  status?: boolean;
}
