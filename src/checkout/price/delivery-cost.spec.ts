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

const perKilometre = { delivery_cost_per_kilometer_active: true };
const atDistance = (distance: number, radius?: number, estimated = false) => ({
  distance_by_store_id: { s: { distance, estimated } },
  radius_distance_by_store_id: radius === undefined ? undefined : { s: radius },
});

describe('deliveryCost', () => {
  it.each<[string, Partial<ValidStore>, ReturnType<typeof atDistance>, string]>([
    ['rounds a fixed amount up to tenths', { deliveryCost: '2,45' }, atDistance(1), '2.50'],
    ['rounds a fixed amount down to tenths', { deliveryCost: 2.44 }, atDistance(1), '2.40'],
    ['rounds 1.45 down, since its binary value is slightly smaller', { deliveryCost: 1.45 }, atDistance(1), '1.40'],
    ['returns zero for free delivery', { deliveryCost: '0' }, atDistance(1), '0'],
    ['returns zero if the cost is an empty text', { deliveryCost: '' }, atDistance(1), '0'],
    ['returns zero if the store has no delivery cost', {}, atDistance(1), '0'],
    ['charges per kilometre', { ...perKilometre, deliveryCost: 0.5 }, atDistance(3.2), '1.60'],
    [
      'does not charge the free distance',
      { ...perKilometre, deliveryCost: 0.5, charge_after_distance: 1000 },
      atDistance(3.2),
      '1.10',
    ],
    [
      'returns zero within the free distance',
      { ...perKilometre, deliveryCost: 0.5, charge_after_distance: 5000 },
      atDistance(3.2),
      '0.00',
    ],
    [
      'charges completed steps only',
      { ...perKilometre, deliveryCost: 0.4, step_active: true, step_distance: 500 },
      atDistance(1.3),
      '0.80',
    ],
    [
      'charges a step that is exactly complete',
      { ...perKilometre, deliveryCost: 1, step_active: true, step_distance: 100 },
      atDistance(2.3),
      '23.00',
    ],
    [
      'rounds the distance up to whole steps if the store charges by levels',
      { ...perKilometre, deliveryCost: 0.4, step_active: true, step_distance: 500, distance_charge_type: 'levels' },
      atDistance(1.3),
      '1.20',
    ],
    [
      'rounds the distance up to whole kilometres if the store charges by levels',
      { ...perKilometre, deliveryCost: 1, distance_charge_type: 'levels' },
      atDistance(2.1),
      '3.00',
    ],
    ['adds a fixed charge', { ...perKilometre, deliveryCost: '0,50', fixed_charge: 1.5 }, atDistance(3.2), '3.10'],
    [
      'charges per kilometre as the crow flies',
      { ...perKilometre, deliveryCost: 1, calculation_type: 'radius' },
      atDistance(3, 2),
      '2.00',
    ],
    [
      'charges the estimated road distance if the radius distance is unknown',
      { ...perKilometre, deliveryCost: 1, calculation_type: 'radius' },
      atDistance(3, 0, true),
      '3.00',
    ],
    [
      'returns the fixed charge if no distance is known',
      { ...perKilometre, deliveryCost: 1, fixed_charge: 2, calculation_type: 'radius' },
      atDistance(3, 0),
      '2.00',
    ],
  ])('calculates the delivery cost for an address: %s', (_, terms, address, cost) =>
    expect(deliveryCost({ store_id: 's', ...terms }, address)).toBe(cost),
  );

  it.each([
    [2.34, 500, 2.5],
    [2.34, 1000, 3],
    [2, 1000, 2],
    [0, 1000, 0],
    [1.1, 100, 1.1],
  ])('rounds the charged distance up to whole steps: %d km in steps of %d m become %d km', (distance, step, charged) =>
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
const onlyOmittedProducts: Partial<Totals> = { subtotalOfOmittedProductsFromMinOrder: '3.00' };
const over20 = { free_delivery_over_amount: 20 };

describe('deliveryCharge', () => {
  it.each<[string, Delivery, Totals | null, Partial<DeliveryCharge>]>([
    ['the store’s delivery cost', delivery(), totals(8), { cost: '2.50' }],
    ['the store’s delivery cost before the totals are known', delivery(over20), null, { cost: '2.50' }],
    ['nothing for take-away', delivery({}, { orderPickup: true }), totals(8), { cost: '0' }],
    ['nothing for dine-in', delivery({}, { dineIn: true }), totals(8), { cost: '0' }],
    [
      'nothing until an order type is chosen',
      delivery({}, { orderPickup: null, dineIn: null }),
      totals(8),
      { cost: '0' },
    ],
    [
      'nothing if the store doesn’t deliver to the address',
      { ...delivery(), terms: undefined },
      totals(8),
      { cost: '0' },
    ],
    [
      'the store’s delivery cost at exactly the limit for free delivery',
      delivery(over20),
      totals('20.00'),
      { cost: '2.50', isFree: false },
    ],
    ['nothing above the limit for free delivery', delivery(over20), totals('20.01'), { cost: '0', isFree: true }],
    [
      'the store’s delivery cost at the limit, in spite of rounding errors in the sum',
      delivery(over20),
      totals(19.9, { cartCustomOptionsTotalPrice: 0.1 }),
      { cost: '2.50' },
    ],
    [
      'the store’s delivery cost if only this cost lifts the total above the limit',
      delivery(over20, { usesGrandTotal: true }),
      totals(19),
      { cost: '2.50' },
    ],
    [
      'still nothing once the total contains no delivery cost',
      delivery(over20, { usesGrandTotal: true }),
      totals(20.5, { grand_total: '20.50', deliveryCost: 0 }),
      { cost: '0', isFree: true },
    ],
    [
      'the products’ own delivery cost if none of them counts for the minimum order',
      delivery(),
      totals('3.00', onlyOmittedProducts),
      { cost: '1.30', isProductCharge: true },
    ],
    [
      'the store’s delivery cost if one product counts for the minimum order',
      delivery(),
      totals('9.00', onlyOmittedProducts),
      { cost: '2.50', isProductCharge: false },
    ],
  ])(
    'returns what the customer pays for delivery, which depends on the order type and the total: %s',
    (_, order, orderTotals, charge) => {
      const lines = [{ extra_delivery_charge: 1 }, { extra_delivery_charge: '1.25' }, {}];
      expect(deliveryCharge(order, orderTotals, lines)).toMatchObject(charge);
    },
  );
});

it.each<[string, Delivery, Totals, string | null]>([
  ['below the minimum', delivery({ minOrder: 10 }), totals('8.00'), '2.00'],
  ['at the minimum', delivery({ minOrder: '10.00' }), totals('10.00'), null],
  [
    'with an extra that counts for the minimum',
    delivery({ minOrder: 10 }),
    totals('8.00', { cartCustomOptionsTotalPrice: 0.5 }),
    '1.50',
  ],
  [
    'with a tip, which does not count',
    delivery({ minOrder: 10 }),
    totals('8.00', { cartCustomOptionsTotalPrice: 1, subtotalOfOmittedCartCustomOptionsFromMinOrder: 1 }),
    '2.00',
  ],
  [
    'if the store compares the grand total',
    delivery({ minOrder: 10 }, { usesGrandTotal: true }),
    totals(8, { grand_total: 9.5, deliveryCost: 1.5 }),
    '2.00',
  ],
  ['for take-away', delivery({ minOrder: 10 }, { orderPickup: true }), totals('8.00'), null],
  ['without a minimum', delivery(), totals('8.00'), null],
  [
    'without a minimum, if a coupon covers products and delivery',
    delivery({ minOrder: 0 }, { usesGrandTotal: true }),
    totals('8.00', { grand_total: '0.00', deliveryCost: 2.5 }),
    null,
  ],
  ['only products with their own delivery cost', delivery({ minOrder: 10 }), totals('3.00', onlyOmittedProducts), null],
  [
    'with an unknown total',
    delivery({ minOrder: 10 }),
    totals('8.00', { cartCustomOptionsTotalPrice: undefined }),
    null,
  ],
])('returns the amount missing to the minimum order: %s', (_, order, orderTotals, missing) =>
  expect(missingToMinimum(order, orderTotals)).toBe(missing),
);
