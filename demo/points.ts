import { maxBy, pick, sortBy, sumBy } from 'es-toolkit';
import type { PointsRecord, UserPoints } from '../src/core/records/loyalty';
import { isReached } from '../src/customer/lists/reward-progress';
import { storeGivesReward } from '../src/loyalty/points/promo-rules';
import { pointsForLevels } from '../src/reservations/card-levels';
import type { SignedCall } from './call';
import { giveCoupon } from './coupons';
import { groups } from './data/groups';
import type { KeptReward } from './data/pondic';
import { once } from './idempotency';
import type { KeptOrder, Office } from './orders';
import { findStore } from './store-online';

/** Returns the initial points of a sample customer, as an entry for `DemoState.points`. */
export const seededPoints = (mobile: string): [string, PointsRecord[]] => [
  mobile,
  [{ timestamp: Date.parse('2026-01-10'), type: 'login_register', points: 45, status: 'active' }],
];

const left = ({ points = 0, used_points = 0 }: PointsRecord) => points - used_points;

export function customerPoints({ body, customer, state, now }: SignedCall<{ loyaltyCardLevelsActive?: boolean }>) {
  const records = state.points.get(customer.mobile) ?? [];
  const sum = (status: PointsRecord['status']) =>
    sumBy(
      records.filter(record => record.status === status),
      left,
    );
  const pointsSystem = {
    active: sum('active'),
    pending: sum('pending'),
    expired: sum('expired'),
    canceled: sum('canceled'),
    used: sumBy(records, ({ used_points = 0 }) => used_points),
    total: sumBy(records, ({ points = 0 }) => points),
  };
  const data: UserPoints = { pointsSystem, records };
  if (!body.loyaltyCardLevelsActive) return { success: true, data };
  // Only the group `orlinda` has loyalty card levels.
  const { loyaltyCardLevels = [], loyaltyCardLevelExpirationPointsMonths: months } = groups['orlinda'].app.points ?? {};
  const counted = pointsForLevels(records, Number(months), now);
  const reached = loyaltyCardLevels.filter(({ points }) => points <= counted);
  customer.current_loyalty_card_level = maxBy(reached, ({ points }) => points);
  return { success: true, data: { ...data, updatedCustomer: customer } };
}

/** Adds the points that an order has earned. They expire after a year. */
export function earnPoints({ state, now, tell }: Office, { mobile, order_id, points }: KeptOrder) {
  const customer = state.customers.get(mobile ?? '');
  if (!customer || !points) return;
  const expiration = now + 365 * 24 * 60 * 60_000;
  const record: PointsRecord = { timestamp: now, type: 'order', order_id, points, status: 'active', expiration };
  state.points.set(customer.mobile, [record, ...(state.points.get(customer.mobile) ?? [])]);
  tell(customer, { event: 'points_updated' });
}

/** Exchanges points for a reward of the group. */
export function usePoints(call: SignedCall<{ store_id: string; item?: Partial<KeptReward> }>) {
  const { store_id, item } = call.body;
  return once(
    call,
    { reward: item?.reward_id, store_id },
    () => cashOut(call, store_id, item?.reward_id),
    ({ success }) => success,
  );
}

function cashOut(call: SignedCall<unknown>, store_id: string, reward_id: string | undefined) {
  const { customer, state, tell } = call;
  const store = findStore(store_id);
  const { app } = groups[store?.group ?? ''] ?? {};
  const rewards = (app?.pointsSystem && (app.points?.rewards as KeptReward[])) || [];
  const reward = rewards.find(one => one.reward_id === reward_id && one.active);
  if (!store || !reward || !storeGivesReward(reward, store, app))
    return { success: false, comment_id: 'general_error' };

  const { points: price = 0, title: description, store_id: only, ...rules } = reward;
  const open = (state.points.get(customer.mobile) ?? []).filter(({ status }) => status === 'active');
  if (!isReached(reward, sumBy(open, left))) return { success: false, comment_id: 'not_enough_points' };
  let due = price;
  // The oldest points are used first.
  for (const record of sortBy(open, [({ timestamp }) => Number(timestamp)])) {
    const used = Math.min(left(record), due);
    record.used_points = (record.used_points ?? 0) + used;
    due -= used;
  }
  const terms = ['product_id', 'delivery_only', 'takeaway_only', 'dinein_only', 'kiosk', 'only_kiosk'] as const;
  giveCoupon(call, {
    ...pick(rules, terms),
    appliesToOrderGreaterThan: rules.appliesToOrderGreaterThan,
    description,
    points: price,
    type: 'reward',
    store_id: only === 'all' ? undefined : only,
  });
  setImmediate(() => tell(customer, { event: 'points_updated' }));
  return { success: true, comment_id: 'coupon_created' };
}
