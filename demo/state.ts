import type { Customer } from '../src/core/records/customer';
import type { Coupon, PointsRecord } from '../src/core/records/loyalty';
import type { Order } from '../src/core/records/order';
import type { Review } from '../src/core/records/review';
import { knownMobile, seededCustomers } from './customers';
import type { Favourite } from './favourites';
import { seededPoints } from './points';
import type { OneTimeCode, Token } from './sign-in';

/** All that the back end remembers. */
export interface DemoState {
  /** By mobile number, as are the codes. */
  customers: Map<string, Customer>;
  codes: Map<string, OneTimeCode>;
  tokens: Map<string, Token>;
  /** What earned or cost points, and the coupons, by mobile number. */
  points: Map<string, PointsRecord[]>;
  coupons: Map<string, Coupon[]>;
  favourites: Favourite[];
  orders: (Order & { customer_id: string })[];
  /** By mobile number. */
  reviews: Map<string, Review[]>;
}

export const freshState = (): DemoState => ({
  customers: new Map(seededCustomers().map(customer => [customer.mobile, customer])),
  codes: new Map(),
  tokens: new Map(),
  points: new Map([seededPoints(knownMobile)]),
  coupons: new Map(),
  favourites: [],
  orders: [],
  reviews: new Map(),
});
