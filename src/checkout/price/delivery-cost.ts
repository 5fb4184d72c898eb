import { round } from 'es-toolkit';
import { priceValue } from '../../core/euro';
import type { Address, DeliveryTerms } from '../../core/records/address';
import type { CartPrices } from '../../core/records/cart';
import type { ValidStore } from '../../core/records/delivery';
import type { CartProduct } from '../../core/records/product';
import { toTenths } from '../../ui/to-tenths';

/** Properties of an order that determine its delivery cost. */
export interface Delivery {
  orderPickup: boolean | null;
  dineIn: boolean | null;
  address: Address | null;
  /** The store's delivery terms for the address; `undefined` if it doesn't deliver there. */
  terms?: ValidStore;
  /**
   * True if the store compares the grand total, instead of the products' total, with its limits for the minimum order
   * and free delivery.
   */
  usesGrandTotal?: boolean;
}

export interface DeliveryCharge {
  /** Decimal number as text, as the server expects it. */
  cost: string;
  /** True if delivery is free because the order is large enough. */
  isFree: boolean;
  /** True if the cost comes from the products (`extra_delivery_charge`) instead of the delivery area. */
  isProductCharge: boolean;
}

/** Totals of a priced order. `deliveryCost` is the cost contained in `grand_total`. */
export type Totals = Pick<
  CartPrices,
  | 'subtotal'
  | 'grand_total'
  | 'cartCustomOptionsTotalPrice'
  | 'subtotalOfOmittedProductsFromMinOrder'
  | 'subtotalOfOmittedCartCustomOptionsFromMinOrder'
  | 'deliveryCost'
>;

type Lines = readonly Pick<CartProduct, 'extra_delivery_charge'>[] | null | undefined;

/**
 * Returns whether the order is for delivery. Both fields must be `false`, because `null` means that the customer has
 * not chosen yet.
 */
export const isDelivered = ({ orderPickup, dineIn }: Pick<Delivery, 'orderPickup' | 'dineIn'>): boolean =>
  orderPickup === false && dineIn === false;

/**
 * Returns the delivery cost of an order with these totals. Before the first price, there are no totals, and the cost
 * depends only on distance and area.
 */
export function deliveryCharge(delivery: Delivery, totals?: Totals | null, lines?: Lines): DeliveryCharge {
  const { address, terms } = delivery;
  if (!isDelivered(delivery) || !terms) return { cost: '0', isFree: false, isProductCharge: false };

  const productCharge =
    totals && hasOnlyProductsExemptFromMinimum(totals) && Math.max(0, ...(lines ?? []).map(chargeOf));
  if (productCharge) return { cost: toTenths(productCharge), isFree: false, isProductCharge: true };

  const cost = deliveryCost(terms, address);
  const limit = Number(terms.free_delivery_over_amount);
  const isFree = !!totals && limit > 0 && priceValue(cost) > 0 && countedAmount(delivery, totals) > limit;
  return { cost: isFree ? '0' : cost, isFree, isProductCharge: false };
}

/** Returns the amount that is missing to the minimum order, with two decimals; `null` if nothing is missing. */
export function missingToMinimum(delivery: Delivery, totals: Totals): string | null {
  const { orderPickup, dineIn, terms } = delivery;
  const minimum = priceValue(terms?.minOrder);
  const isExempt = hasOnlyProductsExemptFromMinimum(totals) && priceValue(totals.deliveryCost) > 0;
  if (!minimum || orderPickup || dineIn || isExempt) return null;
  const missing = round(minimum - countedAmount(delivery, totals), 2);
  return missing > 0 ? missing.toFixed(2) : null;
}

/**
 * Returns whether the order contains only products that don't count for the minimum order, such as ice or newspapers.
 */
const hasOnlyProductsExemptFromMinimum = ({
  subtotal,
  subtotalOfOmittedProductsFromMinOrder: omittedSubtotal,
}: Totals): boolean => Number(omittedSubtotal) > 0 && Number(omittedSubtotal) === Number(subtotal);

const chargeOf = ({ extra_delivery_charge }: Pick<CartProduct, 'extra_delivery_charge'>) =>
  priceValue(extra_delivery_charge);

/**
 * Returns the amount that counts for the minimum order and free delivery. `NaN` if a total is missing, so that every
 * comparison with it is false.
 */
function countedAmount({ usesGrandTotal }: Delivery, totals: Totals): number {
  const total = usesGrandTotal
    ? Number(totals.grand_total) - Number(totals.deliveryCost)
    : Number(totals.subtotal) + Number(totals.cartCustomOptionsTotalPrice);
  const omittedAmount =
    Number(totals.subtotalOfOmittedCartCustomOptionsFromMinOrder) +
    Number(totals.subtotalOfOmittedProductsFromMinOrder);
  return round(total - omittedAmount, 2);
}

/** Returns the delivery cost for an address, without regard to the products. */
export function deliveryCost(terms: ValidStore, address: Address | null): string {
  if (terms.delivery_cost_per_kilometer_active) return distanceCharge(terms, kilometresTo(terms, address));
  return roundToTenths(`${terms.deliveryCost || 0}`.replace(',', '.'));
}

/** Rounds an amount to tenths. Leaves zero as the server wrote it, "0" or "0.00". */
const roundToTenths = (amount: string) => (Number(amount) ? toTenths(Number(amount)) : amount);

/**
 * Returns the distance by road, or in a straight line if `calculation_type` is "radius". If the distance in a straight
 * line is unknown, returns the estimated distance by road.
 */
function kilometresTo({ store_id, calculation_type }: ValidStore, address: Address | null): number {
  const route = address?.distance_by_store_id?.[store_id];
  if (calculation_type !== 'radius') return route?.distance ?? 0;
  return address?.radius_distance_by_store_id?.[store_id] || (route?.estimated ? route.distance : 0);
}

function distanceCharge(terms: DeliveryTerms, distance: number): string {
  const { charge_after_distance: freeMetres, step_active, step_distance, fixed_charge } = terms;
  const kilometres = terms.distance_charge_type === 'levels' ? chargeLevel(distance, levelStep(terms)) : distance;
  const metres = Math.max(0, round(kilometres * 1000 - (Number(freeMetres) || 0), 2));
  const chargedKilometres = freeMetres ? round(metres / 1000, 2) : kilometres;
  const units = step_active && step_distance ? Math.floor(metres / step_distance) : chargedKilometres;
  return roundToTenths((priceValue(terms.deliveryCost) * units + priceValue(fixed_charge)).toFixed(2));
}

/** Returns the length of a level in metres, for stores whose delivery cost rises in levels. */
export const levelStep = ({ step_active, step_distance }: DeliveryTerms): number =>
  (step_active && step_distance) || 1000;

/** Rounds `kilometres` up to a multiple of `step` metres. */
export const chargeLevel = (kilometres: number, step: number): number =>
  round((Math.ceil(round(kilometres * 1000, 2) / step) * step) / 1000, 2);
