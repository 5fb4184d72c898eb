import type { ValidStore } from '../../core/records/delivery';
import type { Amount } from '../../core/records/scalars';
import {
  type Delivery,
  type DeliveryCharge,
  type Totals,
  chargeLevel,
  deliveryCharge,
  deliveryCost,
  missingToMinimum,
} from './delivery-cost';

const byWay = { delivery_cost_per_kilometer_active: true };
const to = (distance: number, radius?: number, estimated = false) => ({
  distance_by_store_id: { s: { distance, estimated } },
  radius_distance_by_store_id: radius === undefined ? undefined : { s: radius },
});

describe('the way costs', () => {
  it.each<[string, Partial<ValidStore>, ReturnType<typeof to>, string]>([
    ['a flat amount, rounded up to tenths', { deliveryCost: '2,45' }, to(1), '2.50'],
    ['a flat amount, rounded down', { deliveryCost: 2.44 }, to(1), '2.40'],
    ['what the amount really is, a hair below the half', { deliveryCost: 1.45 }, to(1), '1.40'],
    ['nothing', { deliveryCost: '0' }, to(1), '0'],
    ['nothing that is known', {}, to(1), '0'],
    ['so much a kilometre', { ...byWay, deliveryCost: 0.5 }, to(3.2), '1.60'],
    ['nothing for the first ones', { ...byWay, deliveryCost: 0.5, charge_after_distance: 1000 }, to(3.2), '1.10'],
    ['nothing near the store', { ...byWay, deliveryCost: 0.5, charge_after_distance: 5000 }, to(3.2), '0.00'],
    ['so much a whole step', { ...byWay, deliveryCost: 0.4, step_active: true, step_distance: 500 }, to(1.3), '0.80'],
    ['a step that is full', { ...byWay, deliveryCost: 1, step_active: true, step_distance: 100 }, to(2.3), '23.00'],
    [
      'a step that has begun, in levels',
      { ...byWay, deliveryCost: 0.4, step_active: true, step_distance: 500, distance_charge_type: 'levels' },
      to(1.3),
      '1.20',
    ],
    ['whole kilometres, in levels', { ...byWay, deliveryCost: 1, distance_charge_type: 'levels' }, to(2.1), '3.00'],
    ['a fixed charge beside it', { ...byWay, deliveryCost: '0,50', fixed_charge: 1.5 }, to(3.2), '3.10'],
    [
      'so much a kilometre as the crow flies',
      { ...byWay, deliveryCost: 1, calculation_type: 'radius' },
      to(3, 2),
      '2.00',
    ],
    [
      'by the estimated road instead',
      { ...byWay, deliveryCost: 1, calculation_type: 'radius' },
      to(3, 0, true),
      '3.00',
    ],
    [
      'the fixed charge where no distance is known',
      { ...byWay, deliveryCost: 1, fixed_charge: 2, calculation_type: 'radius' },
      to(3, 0),
      '2.00',
    ],
  ])('%s', (_, terms, address, cost) => expect(deliveryCost({ store_id: 's', ...terms }, address)).toBe(cost));

  it.each([
    [2.34, 500, 2.5],
    [2.34, 1000, 3],
    [2, 1000, 2],
    [0, 1000, 0],
    [1.1, 100, 1.1],
  ])('%d km in levels of %d m are charged as %d km', (distance, step, charged) =>
    expect(chargeLevel(distance, step)).toBe(charged),
  );
});

const delivery = (terms: Partial<ValidStore> = {}, rest: Partial<Delivery> = {}): Delivery => ({
  orderPickup: false,
  dineIn: false,
  address: null,
  terms: { store_id: 's', deliveryCost: 2.5, ...terms },
  ...rest,
});
const totals = (subtotal: Amount, rest: Partial<Totals> = {}): Totals => ({
  subtotal,
  grand_total: Number(subtotal) + 2.5,
  cartCustomOptionsTotalPrice: '0.00',
  subtotalOfOmittedProductsFromMinOrder: '0.00',
  subtotalOfOmittedCartCustomOptionsFromMinOrder: '0.00',
  deliveryCost: 2.5,
  ...rest,
});
const onlyIce: Partial<Totals> = { subtotalOfOmittedProductsFromMinOrder: '3.00' };
const over20 = { free_delivery_over_amount: 20 };

describe('an order pays for delivery', () => {
  it.each<[string, Delivery, Totals | null, Partial<DeliveryCharge>]>([
    ['when it is delivered', delivery(), totals(8), { cost: '2.50' }],
    ['before its totals are known', delivery(over20), null, { cost: '2.50' }],
    ['not when it is collected', delivery({}, { orderPickup: true }), totals(8), { cost: '0' }],
    ['not when it is served', delivery({}, { dineIn: true }), totals(8), { cost: '0' }],
    ['not before a method is chosen', delivery({}, { orderPickup: null, dineIn: null }), totals(8), { cost: '0' }],
    ['not where the store doesn’t go', { ...delivery(), terms: undefined }, totals(8), { cost: '0' }],
    ['up to an amount', delivery(over20), totals('20.00'), { cost: '2.50', free: false }],
    ['not above it', delivery(over20), totals('20.01'), { cost: '0', free: true }],
    [
      'at that amount, though its parts add up to a hair more',
      delivery(over20),
      totals(19.9, { cartCustomOptionsTotalPrice: 0.1 }),
      { cost: '2.50' },
    ],
    [
      'up to an amount to which the cost itself doesn’t count',
      delivery(over20, { byGrandTotal: true }),
      totals(19),
      { cost: '2.50' },
    ],
    [
      'not above it, also once the total holds no cost any more',
      delivery(over20, { byGrandTotal: true }),
      totals(20.5, { grand_total: '20.50', deliveryCost: 0 }),
      { cost: '0', free: true },
    ],
    [
      'what its goods cost to bring, when they are not worth the way',
      delivery(),
      totals('3.00', onlyIce),
      { cost: '1.30', isProductCharge: true },
    ],
    [
      'the usual when something else is in it',
      delivery(),
      totals('9.00', onlyIce),
      { cost: '2.50', isProductCharge: false },
    ],
  ])('%s', (_, way, sums, charge) => {
    const lines = [{ extra_delivery_charge: 1 }, { extra_delivery_charge: '1.25' }, {}];
    expect(deliveryCharge(way, sums, lines)).toMatchObject(charge);
  });
});

it.each<[string, Delivery, Totals, string | null]>([
  ['below the minimum', delivery({ minOrder: 10 }), totals('8.00'), '2.00'],
  ['at the minimum', delivery({ minOrder: '10.00' }), totals('10.00'), null],
  [
    'with an extra that counts',
    delivery({ minOrder: 10 }),
    totals('8.00', { cartCustomOptionsTotalPrice: 0.5 }),
    '1.50',
  ],
  [
    'with a tip that doesn’t',
    delivery({ minOrder: 10 }),
    totals('8.00', { cartCustomOptionsTotalPrice: 1, subtotalOfOmittedCartCustomOptionsFromMinOrder: 1 }),
    '2.00',
  ],
  [
    'by the grand total',
    delivery({ minOrder: 10 }, { byGrandTotal: true }),
    totals(8, { grand_total: 9.5, deliveryCost: 1.5 }),
    '2.00',
  ],
  ['collected', delivery({ minOrder: 10 }, { orderPickup: true }), totals('8.00'), null],
  ['without a minimum', delivery(), totals('8.00'), null],
  [
    'without a minimum, where a coupon pays for goods and delivery',
    delivery({ minOrder: 0 }, { byGrandTotal: true }),
    totals('8.00', { grand_total: '0.00', deliveryCost: 2.5 }),
    null,
  ],
  ['ice alone, which pays for its own way', delivery({ minOrder: 10 }), totals('3.00', onlyIce), null],
  [
    'a total that is missing',
    delivery({ minOrder: 10 }),
    totals('8.00', { cartCustomOptionsTotalPrice: undefined }),
    null,
  ],
])('what is missing to the minimum order: %s', (_, way, sums, missing) =>
  expect(missingToMinimum(way, sums)).toBe(missing),
);
