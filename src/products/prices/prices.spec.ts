import { priceValue } from '../../core/euro';
import { orderTypeOf } from '../../core/order-type';
import type { OrderType } from '../../core/records/delivery';
import type { Product } from '../../core/records/product';
import { customerPrices, pickPrice, priceView, scheduledPrices } from './prices';

const product = (fields: Partial<Product>): Product => ({ product_id: 'soup', ...fields });

describe('orderTypeOf', () => {
  const store = { dinein: true, alt_dinein_active: true };
  const table = { alt_dinein: true };

  it.each<[Parameters<typeof orderTypeOf>, OrderType | null]>([
    [[null, null, store, table], null],
    [[false, false, store, table], 'delivery'],
    [[true, false, store, table], 'takeaway'],
    [[false, true, store, table], 'altdinein'],
    [[false, true, store, null], 'dinein'],
    [[false, true, { ...store, alt_dinein_active: false }, table], 'dinein'],
    [[false, true, { ...store, dinein: false }, table], 'dinein'],
    [[null, false, store, table], null],
    [[true, null, store, table], null],
    [[true, true, store, table], null],
  ])(
    'converts the flags for take-away and dine-in to an order type: flags, store and table %j, result %s',
    (flags, orderType) => expect(orderTypeOf(...flags)).toBe(orderType),
  );
});

describe('pickPrice', () => {
  it.each([
    ['takeaway', { price: 4, price_takeaway: 3 }, 3],
    ['takeaway', { price: 4, price_takeaway: 0 }, 4],
    ['takeaway', { price: 4, price_takeaway: '0' }, '0'],
    ['altdinein', { price: 4, price_dinein: 5 }, 5],
    ['altdinein', { price: 4, price_dinein: 5, price_alt_dinein: 6 }, 6],
    ['dinein', { price: 4, price_alt_dinein: 6 }, 4],
    [null, { price: 4, price_takeaway: 3 }, 4],
  ] as const)('returns the price for %s if the product has %j: %s', (orderType, prices, price) =>
    expect(pickPrice(prices, orderType)).toBe(price),
  );
});

it.each([
  [' 4,50 ', 4.5],
  ['4.50€', 4.5],
  ['€4.50', 4.5],
  [4.5, 4.5],
  ['free', 0],
  [null, 0],
])('reads the price %j as %d', (price, value) => expect(priceValue(price)).toBe(value));

describe('priceView', () => {
  it.each<[string, Partial<Product>, OrderType | null, object]>([
    [
      'shows the price with former price and points',
      { price: '4€', initial_price: '5€', points_to_earn: 2 },
      null,
      { former: '5€', current: '4€', points: 2 },
    ],
    [
      'hides the former delivery price if the order type has its own price',
      { price: '4€', initial_price: '5€', price_takeaway: '3€', points_to_earn: 2 },
      'takeaway',
      { current: '3€' },
    ],
    [
      'prefers the substitute text of the order type to the delivery price, without points',
      { price: '4€', initial_price: '5€', virtual_price_takeaway: 'from 2€', points_to_earn: 2 },
      'takeaway',
      { former: '5€', current: 'from 2€' },
    ],
    [
      'shows the points of the delivery price if that price applies to the order type',
      { price: '4€', points_to_earn: 2, points_to_earn_dinein: 9 },
      'dinein',
      { current: '4€', points: 2 },
    ],
    [
      'shows no points if the dine-in price applies to a table with `altdinein` prices',
      { price: '4€', price_dinein: '6€', initial_price_dinein: '7€', points_to_earn_dinein: 3 },
      'altdinein',
      { former: '7€', current: '6€' },
    ],
    [
      'shows only the override text, with its unit',
      {
        price: '4€',
        initial_price: '5€',
        points_to_earn: 2,
        virtual_override_price: 'Ask us',
        enable_quantity_step: true,
        quantity_step: 0.5,
        quantity_step_kind: 'kg',
      },
      'delivery',
      { override: 'Ask us/kg' },
    ],
    [
      'ignores the override text of another order type',
      { price: '4€', virtual_override_price: 'Ask' },
      'dinein',
      { current: '4€' },
    ],
  ])('returns the price texts of a product: %s', (_, fields, orderType, view) =>
    expect(priceView(product(fields), orderType)).toEqual(view),
  );
});

describe('prices for certain hours or customers', () => {
  const allDay = (price: number) => Array.from({ length: 7 }, () => ({ active: true, all_day: true, price }));

  it('returns the scheduled price of the current hour, formatted for the store', () => {
    const soup = product({
      priceScheduleActive: true,
      priceSchedule: allDay(9.5),
      takeAwayPriceSchedule: allDay(8),
      dineInPriceScheduleActive: true,
      dineInPriceSchedule: allDay(0),
    });
    expect(scheduledPrices(soup, {})).toEqual({ price: '9.50' });
    expect(scheduledPrices(soup, { decimalPlacesPrices: 3 }, { sign: '£' })).toEqual({ price: '9.500£' });
  });

  it("lets later prices in the customer's price list replace earlier ones, except 0, which means no price", () => {
    const list = [
      { product_id: 'soup', price: '7', price_takeaway: 6 },
      { product_id: 'soup', price: 7.5, price_takeaway: 0 },
      { product_id: 'cake', price: 1 },
    ];
    expect(customerPrices(product({}), list, { decimalPlacesPrices: 0 }, '€')).toEqual({
      price: '7.50€',
      price_takeaway: '6.00€',
    });
    expect(customerPrices(product({}), null, {})).toEqual({});
  });
});
