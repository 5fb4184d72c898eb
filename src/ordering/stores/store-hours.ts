import type { OrderType } from '../../core/records/delivery';
import type { Schedule, Store } from '../../core/records/store';

/** The week in which a store takes orders of a kind; take-away and tables may have hours of their own. */
export function hoursFor(store: Store, orderType: OrderType): Schedule | undefined {
  if (orderType === 'takeaway' && store.pickupScheduleActive) return store.pickupSchedule;
  if (orderType.endsWith('dinein') && store.dineinScheduleActive) return store.dineinSchedule;
  return store.schedule;
}
