import type { ApiResult } from './api-result';

/** Raffle of the group. */
export interface Contest {
  contest_id: string;
  title?: string;
  short_description?: string;
  /** Text with HTML tags. */
  long_description?: string;
  /** "completed" after the draw. */
  status?: string;
  activeFrom: number;
  /** Time from which the raffle is over. */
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

/** Way to get entries: one entry for every `points_ratio` points, or one for every `amount_ratio` euros spent. */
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

/** One or more entries for a raffle, all received at the same time. */
export interface ContestDraw {
  /** Only entries with the status "active" count. */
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
  contests?: Contest[];
  latestContestWinners?: LatestContestWinner[];
}

export interface ContestDrawsResponse extends ApiResult {
  customerDraws?: ContestDraw[];
  customer_lottery_numbers?: { lottery_number: number | string }[];
}
