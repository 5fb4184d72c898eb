import type { PreorderDate, PreorderDays } from '../../core/records/delivery';
import type { Offers } from '../delivery-method/offers';
import { isSlotOffered, preorderMethod, slotText } from './preorder-rules';
import { waitingTime } from './waiting-time';

const days: PreorderDays = {
  preorder_delivery_days: [
    { day: '05-01-2026', time_slots: ['13:30', '14:00'] },
    { day: '06-01-2026', time_slots: [] },
  ],
  preorder_pickup_days: [{ day: '05-01-2026', time_slots: ['12:00'] }],
};
const slot: PreorderDate = { date: '05-01-2026', hour: '13:30', selectedMethod: 'delivery' };

describe('a slot', () => {
  it.each([
    ['13:30', '05-01-2026', 'delivery', true],
    ['12:00', '05-01-2026', 'delivery', false],
    ['13:30', '06-01-2026', 'delivery', false],
    ['13:30', '07-01-2026', 'delivery', false],
    // The current order type counts, not `selectedMethod`.
    ['13:30', '05-01-2026', 'takeaway', false],
    ['12:00', '05-01-2026', 'takeaway', true],
  ] as const)('at %s on %s for %s: %s', (hour, date, method, offered) => {
    expect(isSlotOffered({ ...slot, hour, date }, method, days)).toBe(offered);
  });

  it.each([
    [slot, '05-01-2026 13:30'],
    [{ ...slot, preorderAcceptDisableDeliveryTime: true }, '05-01-2026'],
    [{ ...slot, preorderAcceptDisablePickupTime: true }, '05-01-2026 13:30'],
    [{ ...slot, hour: '' }, ''],
    [null, ''],
  ])('%j is shown as "%s"', (chosen, text) => {
    expect(slotText(chosen)).toBe(text);
  });
});

describe('the method of a preorder', () => {
  const all: Offers = { delivery: true, deliveryInfo: false, takeaway: true, carTakeaway: false, dineIn: true };
  const none = { ...all, delivery: false, takeaway: false, dineIn: false };
  const noDelivery = { ...days, preorder_delivery_days: [] };
  it.each([
    ['follows the choice', all, 'takeaway', null, days, 'takeaway'],
    ['is nothing at a table', all, 'dinein', null, days, null],
    ['is asked for without a choice', all, null, null, days, null],
    ['is that of the slot from before', all, null, slot, days, 'delivery'],
    ['goes without saying', { ...none, delivery: true }, 'dinein', null, days, 'delivery'],
    ['is nothing without days', all, 'delivery', null, noDelivery, null],
    ['is nothing before the days are known', all, 'delivery', null, undefined, null],
  ] as const)('%s', (_, offers, chosen, saved, preorderDays, method) => {
    expect(preorderMethod(offers, chosen, saved, preorderDays)).toBe(method);
  });
});

const open = { success: true, delivery_status: true, pickup_status: true };

it.each([
  [{ deliveryTime: 30 }, 'delivery', { text: '30', inMinutes: true }],
  [{ deliveryTime: '30-40' }, 'delivery', { text: '30-40', inMinutes: false }],
  [{ deliveryTime: '30', pickupDeliveryTime: '15' }, 'takeaway', { text: '15', inMinutes: true }],
  [{ deliveryTime: 30, delivery_status: false }, 'delivery', { text: 'store-schedule.closed', inMinutes: false }],
  [{ deliveryTime: 5, delivery_status: false }, 'dinein', { text: '5', inMinutes: true }],
  [{ deliveryTime: 5, __reason: 'offSchedule' }, 'dinein', { text: 'store-schedule.closed', inMinutes: false }],
  [{ deliveryTime: '30' }, null, { text: '', inMinutes: false }],
  [null, 'delivery', { text: '', inMinutes: false }],
] as const)('%j makes who wants %s wait for %j', (store, method, time) => {
  expect(waitingTime(store && { ...open, ...store }, method)).toEqual(time);
});
