import type { Order } from '../src/core/records/order';
import type { Timestamp } from '../src/core/records/scalars';
import type { Call } from './call';
import { changeOrder } from './orders';
import { changeReservation } from './reservations';

interface Step {
  /** Seconds since the step before. */
  after: number;
  changes: Partial<Order>;
}

const minute = 60_000;

/** What store and courier report next, quicker than anybody cooks. */
function nextStep({ status, ds_status, pickup, dinein, reservation_id }: Order, now: number): Step | undefined {
  // It can no longer be paid.
  if (status === 'pendingPayment') return { after: 36 * 60, changes: { status: 'canceled' } };
  // The bank confirms what a payment service has promised.
  if (status === 'processingPayment') return { after: 3, changes: { status: 'pending' } };
  // An appointment waits for its day.
  if (reservation_id) return undefined;
  if (status === 'pending') {
    return { after: 30, changes: { status: 'processing', deliveryTime: '25', time_accepted_rejected: now } };
  }
  if (status !== 'processing') return undefined;
  if (pickup || dinein) return { after: 30, changes: { status: 'complete' } };
  const courier = (ds_status: string, ds_info?: Order['ds_info']) => ({ after: 10, changes: { ds_status, ds_info } });
  if (!ds_status) return courier('order_received', { pickup_time_eta: now + 10 * minute });
  if (ds_status === 'order_received') return courier('order_picked_up', { dropoff_time_eta: now + 12 * minute });
  return { after: 10, changes: { status: 'complete', ds_status: 'order_delivered' } };
}

const since = (time: Timestamp | undefined, now: number) => (now - Number(time)) / 1000;

/** Takes every order and every reserved table on whose next step is due. */
export function moveOrders(call: Call) {
  const { state, now } = call;
  for (const order of state.orders) {
    const step = nextStep(order, now);
    if (step && since(order.updated_timestamp, now) >= step.after) changeOrder(call, order, step.changes);
  }
  for (const reservation of state.reservations) {
    const waits = reservation.res_status === 'pending' && !reservation.order_id;
    if (waits && since(reservation.updated_timestamp, now) >= 30)
      changeReservation(call, reservation, { res_status: 'accepted' });
  }
}
