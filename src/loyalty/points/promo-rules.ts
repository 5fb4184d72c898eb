import { addYears, subDays } from 'date-fns';
import type { GroupApp } from '../../core/records/group';
import type { CouponRule, Reward } from '../../core/records/loyalty';
import type { Store } from '../../core/records/store';
import type { AppState } from '../../core/store/root';
import { hasKiosk, selectGroup } from '../../core/store/selectors';

/** Returns the customer's own rewards. If there are none, as for guests, returns the rewards of the group. */
export function selectRewards(state: AppState): Reward[] {
  const { pointsSystem, points } = selectGroup(state) ?? {};
  if (!pointsSystem) return [];
  const customerRewards = state.points.rewards;
  return customerRewards?.length ? customerRewards.filter(({ active }) => active) : (points?.rewards ?? []);
}

/**
 * Returns whether customers can take a reward for use at this store. A store's own rewards must be products, unless the
 * group has no other store.
 */
export function storeGivesReward(reward: Reward, store: Store, group: GroupApp | null, isOnlyStore = false): boolean {
  const { store_id, product_id, products, only_kiosk } = reward;
  if (only_kiosk && !hasKiosk(store, group)) return false;
  if (!store_id || store_id === 'all') return true;
  return store_id === store.store_id && (isOnlyStore || !!product_id || !!products?.length);
}

/** Returns the stores at which customers can use a reward. */
export const storesWithReward = (reward: Reward, stores: Store[], group: GroupApp | null): Store[] =>
  stores.filter(store => storeGivesReward(reward, store, group, stores.length === 1));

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
