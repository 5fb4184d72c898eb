import type { Customer } from '../src/core/records/customer';
import type { Coupon, LoyaltyProduct, PointsRecord } from '../src/core/records/loyalty';
import type { Review } from '../src/core/records/review';
import type { KeptDraw } from './contests';
import { knownMobile, seededCustomers } from './customers';
import type { Favourite } from './favourites';
import type { Invitation } from './friends';
import type { Unheard } from './idempotency';
import type { KeptOrder } from './orders';
import { seededPoints } from './points';
import type { Place } from './profile-pictures';
import type { KeptReservation } from './reservations';
import type { Reply } from './server/reply';
import type { OneTimeCode, Token } from './sign-in';
import type { TableKey } from './tables';

/** All that the back end remembers. */
export interface DemoState {
  /** By mobile number, as are the codes. */
  customers: Map<string, Customer>;
  codes: Map<string, OneTimeCode>;
  tokens: Map<string, Token>;
  tableKeys: Map<string, TableKey>;
  /** What earned or cost points, the coupons, and the entries in raffles, by mobile number. */
  points: Map<string, PointsRecord[]>;
  coupons: Map<string, Coupon[]>;
  /** Everything that counted for a stamp card, used or not, by mobile number. */
  stamps: Map<string, LoyaltyProduct[]>;
  draws: Map<string, KeptDraw[]>;
  invitations: Invitation[];
  /** Mails that were sent. */
  outbox: { to: string; text: string }[];
  favourites: Favourite[];
  orders: KeptOrder[];
  reservations: KeptReservation[];
  /** Orders, reservations and cash-outs whose answer has not arrived. */
  unheard: Unheard[];
  /** By mobile number. */
  reviews: Map<string, Review[]>;
  /** Mobile numbers of those who want their account deleted. */
  leaving: Set<string>;
  places: Map<string, Place>;
  /** That customers gave themselves, by their path on the image host. */
  pictures: Map<string, Reply>;
}

export const freshState = (): DemoState => ({
  customers: new Map(seededCustomers().map(customer => [customer.mobile, customer])),
  codes: new Map(),
  tokens: new Map(),
  tableKeys: new Map(),
  points: new Map([seededPoints(knownMobile)]),
  coupons: new Map(),
  stamps: new Map(),
  draws: new Map(),
  invitations: [],
  outbox: [],
  favourites: [],
  orders: [],
  reservations: [],
  unheard: [],
  reviews: new Map(),
  leaving: new Set(),
  places: new Map(),
  pictures: new Map(),
});
