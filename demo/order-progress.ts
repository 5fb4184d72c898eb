import type { Order } from '../src/core/records/order';
import type { Timestamp } from '../src/core/records/scalars';
import type { ApiCall } from './call';
import { changeOrder } from './orders';
import { changeReservation } from './reservations';

interface Step {
  /** Seconds between the order's last change and this step. */
  afterSeconds: number;
  changes: Partial<Order>;
}

const minute = 60_000;

/**
 * Returns the next change by store, courier or bank; `undefined` if no change will follow. Most changes come much
 * sooner than in reality.
 */
function nextStep({ status, ds_status, pickup, dinein, reservation_id }: Order, now: number): Step | undefined {
  // The customer hasn't paid in time.
  if (status === 'pendingPayment') return { afterSeconds: 36 * 60, changes: { status: 'canceled' } };
  // The bank confirms the payment.
  if (status === 'processingPayment') return { afterSeconds: 3, changes: { status: 'pending' } };
  // The booked service takes place later, so its order doesn't change yet.
  if (reservation_id) return undefined;
  if (status === 'pending') {
    return { afterSeconds: 30, changes: { status: 'processing', deliveryTime: '25', time_accepted_rejected: now } };
  }
  if (status !== 'processing') return undefined;
  if (pickup || dinein) return { afterSeconds: 30, changes: { status: 'complete' } };
  const courierReport = (ds_status: string, ds_info?: Order['ds_info']) => ({
    afterSeconds: 10,
    changes: { ds_status, ds_info },
  });
  if (!ds_status) return courierReport('order_received', { pickup_time_eta: now + 10 * minute });
  if (ds_status === 'order_received') return courierReport('order_picked_up', { dropoff_time_eta: now + 12 * minute });
  return { afterSeconds: 10, changes: { status: 'complete', ds_status: 'order_delivered' } };
}

const secondsSince = (time: Timestamp | undefined, now: number) => (now - Number(time)) / 1000;

/** Changes orders and table reservations whose next step is due. */
export function advanceOrders(apiCall: ApiCall) {
  const { state, now } = apiCall;
  for (const order of state.orders) {
    const step = nextStep(order, now);
    if (step && secondsSince(order.updated_timestamp, now) >= step.afterSeconds)
      changeOrder(apiCall, order, step.changes);
  }
  for (const reservation of state.reservations) {
    const isPending = reservation.res_status === 'pending' && !reservation.order_id;
    if (isPending && secondsSince(reservation.updated_timestamp, now) >= 30)
      changeReservation(apiCall, reservation, { res_status: 'accepted' });
  }
}
