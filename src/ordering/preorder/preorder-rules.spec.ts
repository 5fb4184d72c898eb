import type { PreorderDate, PreorderDays } from '../../core/records/delivery';
import type { Offers } from '../delivery-method/offers';
import { isSlotOffered, initialOrderType, slotText } from './preorder-rules';
import { preparationTime } from './preparation-time';

const days: PreorderDays = {
  preorder_delivery_days: [
    { day: '05-01-2026', time_slots: ['13:30', '14:00'] },
    { day: '06-01-2026', time_slots: [] },
    { day: '08-01-2026', time_slots: ['13:30'], day_schedule: { active: false } },
  ],
  preorder_pickup_days: [{ day: '05-01-2026', time_slots: ['12:00'] }],
};
const slot: PreorderDate = { date: '05-01-2026', hour: '13:30', selectedMethod: 'delivery' };

describe('preorder slots', () => {
  it.each([
    ['13:30', '05-01-2026', 'delivery', true],
    ['12:00', '05-01-2026', 'delivery', false],
    ['13:30', '06-01-2026', 'delivery', false],
    ['13:30', '07-01-2026', 'delivery', false],
    // The store is closed on this day.
    ['13:30', '08-01-2026', 'delivery', false],
    // The slot was chosen for delivery (`selectedMethod`), but only the current order type counts.
    ['13:30', '05-01-2026', 'takeaway', false],
    ['12:00', '05-01-2026', 'takeaway', true],
  ] as const)(
    'checks whether the store offers a slot at %s on %s for the order type %s: %s',
    (hour, date, method, offered) => {
      expect(isSlotOffered({ ...slot, hour, date }, method, days)).toBe(offered);
    },
  );

  it.each([
    [slot, null, '05-01-2026 13:30'],
    [{ ...slot, preorderAcceptDisableDeliveryTime: true }, null, '05-01-2026'],
    // The customer has changed the order type since choosing the slot for delivery.
    [{ ...slot, preorderAcceptDisableDeliveryTime: true }, 'takeaway', '05-01-2026 13:30'],
    [{ ...slot, preorderAcceptDisablePickupTime: true }, 'takeaway', '05-01-2026'],
    [{ ...slot, preorderAcceptDisablePickupTime: true }, 'delivery', '05-01-2026 13:30'],
    [{ ...slot, hour: '' }, 'delivery', ''],
    [null, 'delivery', ''],
  ] as const)('shows the slot %j for the order type %s as "%s"', (chosen, orderType, text) => {
    expect(slotText(chosen, orderType)).toBe(text);
  });
});

describe('initialOrderType', () => {
  const allOffers: Offers = { delivery: true, deliveryInfo: false, takeaway: true, carTakeaway: false, dineIn: true };
  const noOffers = { ...allOffers, delivery: false, takeaway: false, dineIn: false };
  const noDelivery = { ...days, preorder_delivery_days: [] };
  it.each([
    ['returns the chosen order type', allOffers, 'takeaway', null, days, 'takeaway'],
    ['returns null for dine-in', allOffers, 'dinein', null, days, null],
    ['returns null if no order type is chosen', allOffers, null, null, days, null],
    ['returns the order type of the saved slot if none is chosen', allOffers, null, slot, days, 'delivery'],
    ['returns the only order type that is offered', { ...noOffers, delivery: true }, 'dinein', null, days, 'delivery'],
    ['returns null for an order type without preorder days', allOffers, 'delivery', null, noDelivery, null],
    ['returns null until the preorder days have loaded', allOffers, 'delivery', null, undefined, null],
  ] as const)(
    'selects the order type whose preorder days are shown: %s',
    (_, offers, chosen, saved, preorderDays, method) => {
      expect(initialOrderType(offers, chosen, saved, preorderDays)).toBe(method);
    },
  );
});

const openStore = { success: true, delivery_status: true, pickup_status: true };

it.each([
  [{ deliveryTime: 30 }, 'delivery', { text: '30', inMinutes: true }],
  [{ deliveryTime: '30-40' }, 'delivery', { text: '30-40', inMinutes: false }],
  [{ deliveryTime: '30', pickupDeliveryTime: '15' }, 'takeaway', { text: '15', inMinutes: true }],
  [{ deliveryTime: 30, delivery_status: false }, 'delivery', { text: 'store-schedule.closed', inMinutes: false }],
  [{ deliveryTime: 5, delivery_status: false }, 'dinein', { text: '5', inMinutes: true }],
  [{ deliveryTime: 5, __reason: 'offSchedule' }, 'dinein', { text: 'store-schedule.closed', inMinutes: false }],
  [{ deliveryTime: '30' }, null, { text: '', inMinutes: false }],
  [null, 'delivery', { text: '', inMinutes: false }],
] as const)('returns the preparation time for the store status %j and the order type %s: %j', (store, method, time) => {
  expect(preparationTime(store && { ...openStore, ...store }, method)).toEqual(time);
});
