import type { Customer } from '../src/core/records/customer';
import type { Coupon, LoyaltyProduct, PointsRecord } from '../src/core/records/loyalty';
import type { Review } from '../src/core/records/review';
import type { StoredDraw } from './contests';
import { sampleMobile, initialCustomers } from './customers';
import type { Favourite } from './favourites';
import type { Invitation } from './friends';
import type { UndeliveredResult } from './idempotency';
import type { StoredOrder } from './orders';
import { initialPoints } from './points';
import type { UploadPermission } from './profile-pictures';
import type { StoredReservation } from './reservations';
import type { ResponseData } from './server/response-data';
import type { OneTimeCode, Token } from './sign-in';
import type { TableKey } from './tables';

/** Data of the demo back end. It is lost when the server stops. */
export interface DemoState {
  /** Customers by mobile number. */
  customers: Map<string, Customer>;
  /** One-time codes by mobile number. */
  codes: Map<string, OneTimeCode>;
  tokens: Map<string, Token>;
  tableKeys: Map<string, TableKey>;
  /** Earned and spent points by mobile number. */
  points: Map<string, PointsRecord[]>;
  /** Coupons by mobile number, including used ones. */
  coupons: Map<string, Coupon[]>;
  /** Stamps by mobile number, including used ones. */
  stamps: Map<string, LoyaltyProduct[]>;
  /** Raffle entries by mobile number. */
  draws: Map<string, StoredDraw[]>;
  invitations: Invitation[];
  /** Emails that a real server would have sent. */
  outbox: { to: string; text: string }[];
  favourites: Favourite[];
  orders: StoredOrder[];
  reservations: StoredReservation[];
  /** Results of requests whose response has not reached the app yet. */
  undeliveredResults: UndeliveredResult[];
  /** Reviews by mobile number. */
  reviews: Map<string, Review[]>;
  /** Mobile numbers of customers who have requested the deletion of their account. */
  deletionRequests: Set<string>;
  uploadPermissions: Map<string, UploadPermission>;
  /** Uploaded profile pictures by their path on the image host. */
  pictures: Map<string, ResponseData>;
}

export const createInitialState = (): DemoState => ({
  customers: new Map(initialCustomers().map(customer => [customer.mobile, customer])),
  codes: new Map(),
  tokens: new Map(),
  tableKeys: new Map(),
  points: new Map([initialPoints(sampleMobile)]),
  coupons: new Map(),
  stamps: new Map(),
  draws: new Map(),
  invitations: [],
  outbox: [],
  favourites: [],
  orders: [],
  reservations: [],
  undeliveredResults: [],
  reviews: new Map(),
  deletionRequests: new Set(),
  uploadPermissions: new Map(),
  pictures: new Map(),
});
