import { isLive } from '../checkout/payment/open-orders';
import { canBePaid } from '../checkout/payment/payable';
import type { Order } from '../core/records/order';
import {
  canBeRated,
  cardReaderText,
  courierStatusOf,
  customerContactOf,
  estimateOf,
  milestones,
  preparationTimes,
  shortId,
} from './order-facts';

const minute = 60_000;
const order = (fields: Partial<Order>): Order => ({
  order_id: '1',
  store_id: 'grill',
  timestamp: `${minute}`,
  status: 'processing',
  ...fields,
});

it.each<[string, Partial<Order>, string | undefined]>([
  ['minutes', { deliveryTime: '25' }, "25'"],
  ['the text of the store', { deliveryTime: '25-35' }, '25-35'],
  ['undefined before the store has accepted', { deliveryTime: '25', status: 'pending' }, undefined],
  [
    'undefined once the delivery service reports its own time',
    { deliveryTime: '25', ds_status: 'order_received', ds_info: { pickup_time_eta: 5 } },
    undefined,
  ],
  ['undefined once the order is delivered', { deliveryTime: '25', ds_status: 'order_delivered' }, undefined],
  ['minutes if the delivery service reports no time', { deliveryTime: '25', ds_status: 'order_picked_up' }, "25'"],
  ['minutes if the delivery service rejected the order', { deliveryTime: '25', ds_status: 'order_rejected' }, "25'"],
  [
    'day and time of a preorder',
    { preorder: true, preorder_day: '24-12-2026', preorder_time: '13:30' },
    '24-12-2026 13:30',
  ],
  [
    'day and time of a preorder before the store has accepted',
    { preorder: true, preorder_day: '24-12-2026', preorder_time: '13:30', status: 'pending' },
    '24-12-2026 13:30',
  ],
  [
    'undefined for a canceled preorder',
    { preorder: true, preorder_day: '24-12-2026', preorder_time: '13:30', status: 'canceled' },
    undefined,
  ],
  [
    'only the day if the store accepts preorders without a time',
    { preorder: true, preorder_day: '24-12-2026', preorder_time: '13:30', preorderAcceptDisableDeliveryTime: true },
    '24-12-2026',
  ],
])('returns the estimated delivery time: %s', (_, fields, expected) => {
  expect(estimateOf(order(fields))).toBe(expected);
});

it('calculates start and end of the preparation only if the store gives its duration in minutes', () => {
  const accepted = order({ deliveryTime: '25', time_accepted_rejected: `${10 * minute}` });
  expect(preparationTimes(accepted)).toEqual({ start: 10 * minute, end: 35 * minute });
  expect(preparationTimes({ ...accepted, deliveryTime: '25-35' })).toBeUndefined();
});

it('lets customers pay an order for 36 minutes, after which stores cancel unpaid orders', () => {
  const unpaid = order({ status: 'pendingPayment', timestamp: 0 });
  const times = [35.9, 36].map(minutes => minutes * minute);
  expect(times.map(now => canBePaid(unpaid, now))).toEqual([true, false]);
  expect(times.map(now => isLive(unpaid, now))).toEqual([true, false]);
  expect(isLive(order({ status: 'pending', timestamp: 0 }), times[1])).toBe(true);
});

it.each<[string, boolean, Partial<Order>]>([
  ['a complete order', true, {}],
  ['a canceled order', true, { status: 'canceled' }],
  ['an order from this day a month ago', true, { timestamp: +new Date(2026, 1, 3, 0, 1) }],
  ['an order from a month and a day ago', false, { timestamp: +new Date(2026, 1, 2, 23, 59) }],
  ['an order that is already rated', false, { rated: true }],
  ['an order in progress', false, { status: 'processing' }],
])('decides whether the customer can rate %s: %s', (_, expected, fields) => {
  const now = +new Date(2026, 2, 3, 12);
  const ratedOrder = order({ status: 'complete', timestamp: now, ...fields });
  expect(canBeRated(ratedOrder, { store_id: 'grill', reviewSystemActivated: true }, now)).toBe(expected);
  expect(canBeRated(ratedOrder, { store_id: 'grill' }, now)).toBe(false);
});

it('lists the payment among the events of an order only if the order was paid online', () => {
  const events = { payment_timestamp: 2, time_accepted_rejected: 3 };
  const texts = (fields: Partial<Order>) => milestones(order({ ...events, ...fields })).map(({ text }) => text);
  const [created, payment, accepted] = ['orders.created_at', 'orders.payment', 'orders.accepted'];
  expect(texts({ selectedPaymentMethodID: 'viva' })).toEqual([created, payment, accepted]);
  expect(texts({ selectedPaymentMethodID: 'cash' })).toEqual([created, accepted]);
  expect(texts({ status: 'canceled' })).toEqual([created, 'orders.canceled']);
});

it('returns the name on the doorbell for deliveries to the door, and otherwise the full name', () => {
  const person = { firstName: 'Eleni', lastName: 'Marinou', mobile: '69', doorbellname: 'Bell' };
  const meetingPoint = { fixed_address_id: 'gate', fixed_address_type: 'meeting_point', doorbellname: '' };
  const names = [{}, meetingPoint, { pickup: true }, { pickup: true, lastName: '' }].map(fields =>
    customerContactOf(order({ ...person, ...fields })),
  );
  expect(names).toEqual([['Bell', '69'], ['Eleni', 'Marinou', '69'], ['Eleni', 'Marinou', '69'], []]);
});

it("returns the courier's status with its estimated time, or undefined if the app does not know the status", () => {
  expect(courierStatusOf(order({ ds_status: 'ORDER_PICKED_UP', ds_info: { dropoff_time_eta: 5 } }))?.time).toBe(5);
  expect(courierStatusOf(order({ ds_status: 'on_holiday' }))).toBeUndefined();
});

it('reports that the courier has left as soon as the order has been collected at the store', () => {
  const afterPickup = ['order_received', 'order_picked_up', 'order_delivered'].filter(
    ds_status => courierStatusOf(order({ ds_status }))?.hasLeft,
  );
  expect(afterPickup).toEqual(['order_picked_up', 'order_delivered']);
});

it('for take-away orders paid with the card reader, tells the customer to pay at the counter', () => {
  expect(cardReaderText(order({ selectedPaymentMethodID: 'mobilePOS', pickup: true }))).toMatch(/mobilePOS-takeaway$/);
});

it('returns the short order number only if the store uses short numbers', () => {
  const orderWithShortId = order({ short_order_id: '17' });
  expect([
    shortId(orderWithShortId, { store_id: 'grill', shortOrderIdInitMinutes: 300 }),
    shortId(orderWithShortId, undefined),
  ]).toEqual(['17', undefined]);
});
