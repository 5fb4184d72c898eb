import { maxBy, pick, sortBy, sumBy } from 'es-toolkit';
import type { PointsRecord, UserPoints } from '../src/core/records/loyalty';
import { isReached } from '../src/customer/lists/reward-progress';
import { storeGivesReward } from '../src/loyalty/points/promo-rules';
import { pointsForLevels } from '../src/reservations/card-levels';
import type { SignedInCall } from './call';
import { addCoupon } from './coupons';
import { groups } from './data/groups';
import type { RewardWithId } from './data/pondic';
import { runOnce } from './idempotency';
import type { StoredOrder, EventContext } from './orders';
import { findStore } from './store-online';

/** Returns the initial points of a sample customer, as an entry for `DemoState.points`. */
export const initialPoints = (mobile: string): [string, PointsRecord[]] => [
  mobile,
  [{ timestamp: Date.parse('2026-01-10'), type: 'login_register', points: 45, status: 'active' }],
];

const remainingPoints = ({ points = 0, used_points = 0 }: PointsRecord) => points - used_points;

export function customerPoints({ body, customer, state, now }: SignedInCall<{ loyaltyCardLevelsActive?: boolean }>) {
  const records = state.points.get(customer.mobile) ?? [];
  const sumOfPoints = (status: PointsRecord['status']) =>
    sumBy(
      records.filter(record => record.status === status),
      remainingPoints,
    );
  const pointsSystem = {
    active: sumOfPoints('active'),
    pending: sumOfPoints('pending'),
    expired: sumOfPoints('expired'),
    canceled: sumOfPoints('canceled'),
    used: sumBy(records, ({ used_points = 0 }) => used_points),
    total: sumBy(records, ({ points = 0 }) => points),
  };
  const data: UserPoints = { pointsSystem, records };
  if (!body.loyaltyCardLevelsActive) return { success: true, data };
  // Only the group `orlinda` has loyalty card levels.
  const { loyaltyCardLevels = [], loyaltyCardLevelExpirationPointsMonths: months } =
    groups['orlinda'].groupApp.points ?? {};
  const levelPoints = pointsForLevels(records, Number(months), now);
  const reachedLevels = loyaltyCardLevels.filter(({ points }) => points <= levelPoints);
  customer.current_loyalty_card_level = maxBy(reachedLevels, ({ points }) => points);
  return { success: true, data: { ...data, updatedCustomer: customer } };
}

/** Adds the points that an order has earned. They expire after a year. */
export function earnPoints({ state, now, sendEvent }: EventContext, { mobile, order_id, points }: StoredOrder) {
  const customer = state.customers.get(mobile ?? '');
  if (!customer || !points) return;
  const expiration = now + 365 * 24 * 60 * 60_000;
  const record: PointsRecord = { timestamp: now, type: 'order', order_id, points, status: 'active', expiration };
  state.points.set(customer.mobile, [record, ...(state.points.get(customer.mobile) ?? [])]);
  sendEvent(customer, { event: 'points_updated' });
}

/** Exchanges points for a reward of the group. */
export function usePoints(apiCall: SignedInCall<{ store_id: string; item?: Partial<RewardWithId> }>) {
  const { store_id, item } = apiCall.body;
  return runOnce(
    apiCall,
    { reward: item?.reward_id, store_id },
    () => redeemReward(apiCall, store_id, item?.reward_id),
    ({ success }) => success,
  );
}

function redeemReward(apiCall: SignedInCall<unknown>, store_id: string, reward_id: string | undefined) {
  const { customer, state, sendEvent } = apiCall;
  const store = findStore(store_id);
  const { groupApp } = groups[store?.group ?? ''] ?? {};
  const rewards = (groupApp?.pointsSystem && (groupApp.points?.rewards as RewardWithId[])) || [];
  const reward = rewards.find(reward => reward.reward_id === reward_id && reward.active);
  if (!store || !reward || !storeGivesReward(reward, store, groupApp))
    return { success: false, comment_id: 'general_error' };

  const { points: price = 0, title: description, ...rules } = reward;
  const activeRecords = (state.points.get(customer.mobile) ?? []).filter(({ status }) => status === 'active');
  if (!isReached(reward, sumBy(activeRecords, remainingPoints)))
    return { success: false, comment_id: 'not_enough_points' };
  let remainingPrice = price;
  // The oldest points are used first.
  for (const record of sortBy(activeRecords, [({ timestamp }) => Number(timestamp)])) {
    const usedPoints = Math.min(remainingPoints(record), remainingPrice);
    record.used_points = (record.used_points ?? 0) + usedPoints;
    remainingPrice -= usedPoints;
  }
  const copiedFields = ['product_id', 'delivery_only', 'takeaway_only', 'dinein_only', 'kiosk', 'only_kiosk'] as const;
  addCoupon(apiCall, {
    ...pick(rules, copiedFields),
    ...(!rules.product_id && { discountType: 'fixed', discount: price / 20 }),
    appliesToOrderGreaterThan: rules.appliesToOrderGreaterThan,
    store_id: rules.store_id,
    description,
    points: price,
    type: 'reward',
    // Loyalty apps take no orders, so their coupons are used at the till.
    use_type: groupApp.only_loyalty_app ? 'instore' : undefined,
  });
  setImmediate(() => sendEvent(customer, { event: 'points_updated' }));
  return { success: true, comment_id: 'coupon_created' };
}
