import { priceValue } from '../../core/euro';
import type { CustomerPricelistEntry } from '../../core/records/catalog';
import type { OrderType } from '../../core/records/delivery';
import type { Prices, Product } from '../../core/records/product';
import type { Amount, Numeric } from '../../core/records/scalars';
import type { Schedule, Store } from '../../core/records/store';
import { timeZoneOf } from '../../core/time-zone';
import { scheduleAt } from '../../ui/dates/week-schedule';

type Price = Amount | null | undefined;

/** For each order type, the suffixes of its price fields. If the first field is empty, the next one applies. */
const priceSuffixes = {
  none: [''],
  delivery: [''],
  takeaway: ['_takeaway', ''],
  dinein: ['_dinein', ''],
  altdinein: ['_alt_dinein', '_dinein', ''],
} as const;

type PriceSuffix = (typeof priceSuffixes)[keyof typeof priceSuffixes][number];

/** Calls `pick` with each price suffix of an order type and returns the first truthy result. */
export const firstByOrderType = <T>(orderType: OrderType | null, pick: (suffix: PriceSuffix) => T): T | undefined =>
  priceSuffixes[orderType ?? 'none'].map(pick).find(Boolean);

/** Checks whether a price is set: the number 0 means "no price", but a text such as "0.00" is a price. */
export const isSet = (price: Price): price is Amount => !!price;

export const pickPrice = (record: Prices, orderType: OrderType | null): Price =>
  firstByOrderType(orderType, suffix => record[`price${suffix}`]) ?? record.price;

/** Formats an amount with the given number of decimals; two by default. */
export const formatDecimals = (amount: Price, decimals?: Numeric | null): string =>
  priceValue(amount).toFixed(Number(decimals) || 2);

/** Texts shown as the price of a product. */
export interface PriceView {
  /** Text shown instead of any price. */
  override?: string;
  /** Former price, struck through. */
  former?: string;
  current?: string;
  /** Points that the current price earns. */
  points?: number;
}

/** Returns the price texts of a catalog product, whose prices are already formatted. */
export function priceView(product: Product, orderType: OrderType | null): PriceView {
  const { enable_quantity_step, quantity_step, quantity_step_kind } = product;
  const unit = enable_quantity_step && quantity_step && quantity_step_kind ? `/${quantity_step_kind}` : '';
  const withUnit = (price: Price) => (isSet(price) ? `${price}${unit}` : undefined);

  const [ownSuffix, ...otherSuffixes] = priceSuffixes[orderType ?? 'none'];
  const override = withUnit(product[`virtual_override_price${ownSuffix}`]);
  if (override) return { override };

  const suffixes = [ownSuffix, ...otherSuffixes];
  const pricedSuffix = suffixes.find(suffix => isSet(product[`price${suffix}`])) ?? '';
  const former = withUnit(product[`initial_price${pricedSuffix}`]);
  for (const suffix of suffixes) {
    const current = withUnit(product[`price${suffix}`]);
    const earnsPoints = suffix === ownSuffix || suffix === '';
    if (current) return { former, current, points: (earnsPoints && product[`points_to_earn${suffix}`]) || undefined };
    const substitute = withUnit(product[`virtual_price${suffix}`]);
    if (substitute) return { former, current: substitute };
  }
  return { former };
}

const schedules = [
  ['price', 'priceScheduleActive', 'priceSchedule'],
  ['price_alt_dinein', 'altDineInPriceScheduleActive', 'altDineInPriceSchedule'],
  ['price_dinein', 'dineInPriceScheduleActive', 'dineInPriceSchedule'],
  ['price_takeaway', 'takeAwayPriceScheduleActive', 'takeAwayPriceSchedule'],
] as const;

/**
 * Returns the prices that are scheduled for the current time, followed by the currency sign `sign`. Returns an empty
 * object if there are none.
 */
export function scheduledPrices(
  product: Product,
  store: Pick<Store, 'timezone' | 'decimalPlacesPrices'>,
  { sign = '', now = Date.now() }: { sign?: string; now?: number | Date } = {},
): Prices {
  const priceNow = (schedule?: Schedule) => {
    const { open, price } = scheduleAt(schedule, timeZoneOf(store), now);
    return open ? price : undefined;
  };
  return Object.fromEntries(
    schedules.flatMap(([priceField, activeField, scheduleField]) => {
      const price = product[activeField] ? priceNow(product[scheduleField]) : undefined;
      return priceValue(price) ? [[priceField, formatDecimals(price, store.decimalPlacesPrices) + sign]] : [];
    }),
  );
}

/**
 * Returns the prices from the customer's own price list. If the list contains the product several times, the last price
 * above 0 counts.
 */
export function customerPrices(
  { product_id }: Pick<Product, 'product_id'>,
  pricelist: CustomerPricelistEntry[] | null | undefined,
  { decimalPlacesPrices }: Pick<Store, 'decimalPlacesPrices'>,
  sign = '',
): Pick<Prices, 'price' | 'price_takeaway'> {
  const entries = pricelist?.filter(entry => entry.product_id === product_id) ?? [];
  return Object.fromEntries(
    (['price', 'price_takeaway'] as const).flatMap(field => {
      const price = entries.findLast(entry => priceValue(entry[field]))?.[field];
      return price ? [[field, formatDecimals(price, decimalPlacesPrices) + sign]] : [];
    }),
  );
}
