import { omit } from 'es-toolkit';
import type { ContestEntriesRequest } from '../src/core/data/requests';
import { priceValue } from '../src/core/euro';
import type { ContestDraw } from '../src/core/records/contest';
import type { Customer } from '../src/core/records/customer';
import { activeContest, countEntries, maskedMobile } from '../src/loyalty/contests/contest-rules';
import type { ApiCall, SignedInCall } from './call';
import { contestsAt } from './data/contests';
import { groups } from './data/groups';
import type { StoredOrder, EventContext } from './orders';
import type { DemoState } from './state';
import { findStore } from './store-online';

/** Raffle entries that a customer received together, for example for one order. */
export interface StoredDraw extends ContestDraw {
  contest_id: string;
  numbers?: string[];
}

/** Returns the raffle entries that the sample customer has after `npm start`. */
export function sampleDraws(now: number): StoredDraw[] {
  const day = 24 * 60 * 60_000;
  const [currentContestId, completedContestId] = ['grill-and-coffee', 'year-of-pizza'];
  const customerFields = { firstName: 'Eleni', lastName: 'Marinou', mobile: '6900000000' };
  return [
    {
      contest_id: currentContestId,
      status: 'active',
      draws: 4,
      timestamp: now - 3 * day,
      type: 'fromOrders',
      order_id: '1003',
    },
    {
      contest_id: currentContestId,
      status: 'active',
      draws: 2,
      timestamp: now - 5 * day,
      type: 'fromPoints',
      old_points: 85,
      new_points: 45,
    },
    {
      contest_id: currentContestId,
      status: 'canceled',
      draws: 2,
      timestamp: now - 8 * day,
      type: 'fromOrders',
      order_id: '1002',
      short_order_id: 'B12',
    },
    {
      contest_id: completedContestId,
      status: 'complete',
      draws: 3,
      timestamp: now - 40 * day,
      type: 'fromOrders',
      order_id: '1001',
      numbers: ['0107', '0318', '0245'],
    },
  ].map(draw => ({ ...draw, ...customerFields }) as StoredDraw);
}

const drawsIn = ({ draws }: DemoState, { mobile }: Pick<Customer, 'mobile'>, contest_id: string | undefined) =>
  (draws.get(mobile) ?? []).filter(draw => draw.contest_id === contest_id);

/** Returns the contests of a group. Mobile numbers of winners are masked, since guests can load the contests, too. */
export function groupContests({ body, state, now }: ApiCall<{ group: string }>) {
  if (!groups[body.group]?.groupApp.contestSystemEnabled)
    return { success: true, contests: [], latestContestWinners: [] };
  const findHolder = (contest_id: string, number: string) =>
    [...state.customers.values()].find(customer =>
      drawsIn(state, customer, contest_id).some(({ numbers }) => numbers?.includes(number)),
    );
  const contests = contestsAt(now).map(contest => ({
    ...contest,
    winners: contest.winners?.map(winner => {
      const mobile = findHolder(contest.contest_id, winner.lottery_number)?.mobile ?? winner.mobile;
      return { ...winner, mobile: maskedMobile(mobile) };
    }),
  }));
  const { contest_id = '', winners = [] } = contests.find(({ status }) => status === 'completed') ?? {};
  const latestContestWinners = winners
    .filter(({ type }) => type.startsWith('winner'))
    .map(({ lottery_number, gift }) => ({ customer_id: findHolder(contest_id, lottery_number)?.customer_id, gift }))
    .filter(({ customer_id }) => customer_id);
  return { success: true, contests, latestContestWinners };
}

/** Returns the customer's entries in a contest, and their lottery numbers once the contest is completed. */
export function customerDraws({ body, state, customer, now }: SignedInCall<ContestEntriesRequest>) {
  const contest = contestsAt(now).find(({ contest_id }) => contest_id === body.contest_id);
  if (!contest) return { success: false, comment_id: 'general_error' };
  const draws = drawsIn(state, customer, contest.contest_id);
  const numbers = contest.status === 'completed' ? draws.flatMap(({ numbers }) => numbers ?? []) : [];
  return {
    success: true,
    customerDraws: draws.map(draw => omit(draw, ['contest_id', 'numbers'])),
    customer_lottery_numbers: numbers.map(lottery_number => ({ lottery_number })),
  };
}

/** Returns the customer's number of entries in the current contest. */
export const countCurrentDraws = (state: DemoState, customer: Customer, now: number) =>
  countEntries(drawsIn(state, customer, activeContest(contestsAt(now), now)?.contest_id)) ?? 0;

/** Adds the entries that a completed order earns in the current contest. */
export function earnDraws({ state, now }: EventContext, { mobile, store_id, order_id, grand_total }: StoredOrder) {
  const customer = state.customers.get(mobile ?? '');
  const contest = activeContest(contestsAt(now), now);
  const eurosPerDraw = contest?.collection_methods?.find(({ fromOrders }) => fromOrders)?.amount_ratio;
  const draws = eurosPerDraw ? Math.floor(priceValue(grand_total) / eurosPerDraw) : 0;
  if (!customer || !draws || !groups[findStore(store_id)?.group ?? '']?.groupApp.contestSystemEnabled) return;
  const { firstName, lastName } = customer;
  const draw: StoredDraw = {
    contest_id: contest!.contest_id,
    status: 'active',
    draws,
    timestamp: now,
    type: 'fromOrders',
    order_id,
    ...{ firstName, lastName, mobile },
  };
  state.draws.set(customer.mobile, [draw, ...(state.draws.get(customer.mobile) ?? [])]);
}
