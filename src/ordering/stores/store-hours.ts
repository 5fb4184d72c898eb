import type { OrderType } from '../../core/records/delivery';
import type { Schedule, Store } from '../../core/records/store';

/** Returns the schedule for an order type. Take-away and dine-in may have their own schedules. */
export function hoursFor(store: Store, orderType: OrderType): Schedule | undefined {
  if (orderType === 'takeaway' && store.pickupScheduleActive) return store.pickupSchedule;
  if (orderType.endsWith('dinein') && store.dineinScheduleActive) return store.dineinSchedule;
  return store.schedule;
}
