import { addYears, subDays } from 'date-fns';
import type { GroupApp } from '../../core/records/group';
import type { CouponRule, Reward } from '../../core/records/loyalty';
import type { Store } from '../../core/records/store';
import type { AppState } from '../../core/store/root';
import { hasKiosk, hasOwnTabs, selectGroup } from '../../core/store/selectors';

/** Returns the customer's own rewards. If there are none, as for guests, returns the rewards of the group. */
export function selectRewards(state: AppState): Reward[] {
  const { pointsSystem, points } = selectGroup(state) ?? {};
  if (!pointsSystem) return [];
  const customerRewards = state.points.rewards;
  return customerRewards?.length ? customerRewards.filter(({ active }) => active) : (points?.rewards ?? []);
}

const isForAllStores = ({ store_id }: Reward) => !store_id || store_id === 'all';

export const storeGivesReward = (reward: Reward, store: Store, group: GroupApp | null): boolean =>
  (!reward.only_kiosk || hasKiosk(store, group)) && (isForAllStores(reward) || reward.store_id === store.store_id);

/**
 * Returns the stores among which the customer can choose when taking a reward. If a group has several stores, a discount
 * of one of them can only be taken in that store's cart.
 */
export function storesWithReward(reward: Reward, stores: Store[], group: GroupApp | null): Store[] {
  const isProduct = !!reward.product_id || !!reward.products?.length;
  if (stores.length > 1 && !isForAllStores(reward) && !isProduct) return [];
  return stores.filter(store => storeGivesReward(reward, store, group));
}

/**
 * Returns the stores in which a reward is valid, also if it can only be taken in the cart. Loyalty apps and booking apps
 * have no such cart.
 */
export const storesWhereValid = (reward: Reward, stores: Store[], group: GroupApp | null): Store[] =>
  hasOwnTabs(group)
    ? storesWithReward(reward, stores, group)
    : stores.filter(store => storeGivesReward(reward, store, group));

export const storeGivesCoupon = ({ store_id, only_kiosk }: Partial<CouponRule>, store: Store): boolean =>
  (!only_kiosk || !!store.vl_kiosk_app_active) && (store_id === 'all' || store_id === store.store_id);

/**
 * Returns the dates to show for an offer. Leaves out a start in the past, and an end more than a year away. If an offer
 * has no end, the start is always shown.
 */
export function relevantDates({ activeFrom, activeTo }: Pick<CouponRule, 'activeFrom' | 'activeTo'>, now = Date.now()) {
  if (!activeTo) return { activeFrom };
  const endsSoon = subDays(Number(activeTo), 1) <= addYears(now, 1);
  return { activeFrom: Number(activeFrom) < now ? undefined : activeFrom, activeTo: endsSoon ? activeTo : undefined };
}
