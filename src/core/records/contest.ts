import type { ApiResult } from './api-result';

/** A prize draw of the group. */
export interface Contest {
  contest_id: string;
  title?: string;
  short_description?: string;
  /** Holds markup. */
  long_description?: string;
  /** "completed" once the numbers are drawn. */
  status?: string;
  activeFrom: number;
  /** The first instant after the contest. */
  activeTo: number;
  gifts?: ContestGift[];
  show_gifts_names?: boolean;
  collection_methods?: ContestCollectionMethod[];
  winners?: ContestWinner[];
  winners_fileName?: string;
}

export interface ContestGift {
  gift_id: string;
  image?: string;
  title?: string;
  description?: string;
}

/** How entries are gained: one for `points_ratio` points, one for `amount_ratio` euros spent. */
export interface ContestCollectionMethod {
  fromPoints?: boolean;
  points_ratio?: number;
  fromOrders?: boolean;
  amount_ratio?: number;
}

export interface ContestWinner {
  /** Begins with "winner" or "alternate". */
  type: string;
  lottery_number: string;
  mobile?: string;
  gift?: string;
}

export interface LatestContestWinner {
  customer_id: string;
  gift?: string;
}

/** Entries that the customer gained at one time. */
export interface ContestDraw {
  /** Only "active" entries count. */
  status: 'active' | 'complete' | 'canceled';
  draws: number;
  timestamp: number;
  type?: 'fromOrders' | 'fromPoints';
  order_id?: string;
  short_order_id?: string;
  old_points?: number;
  new_points?: number;
  firstName?: string;
  lastName?: string;
  mobile?: string;
}

export interface ContestsResponse {
  contests: Contest[];
  latestContestWinners?: LatestContestWinner[];
}

export interface ContestDrawsResponse extends ApiResult {
  customerDraws?: ContestDraw[];
  customer_lottery_numbers?: { lottery_number: number | string }[];
}
