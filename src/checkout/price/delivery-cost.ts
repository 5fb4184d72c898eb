import { round } from 'es-toolkit';
import { priceValue } from '../../core/euro';
import type { Address, DeliveryTerms } from '../../core/records/address';
import type { CartPrices } from '../../core/records/cart';
import type { ValidStore } from '../../core/records/delivery';
import type { CartProduct } from '../../core/records/product';
import { toTenths } from '../../ui/to-tenths';

/** How an order reaches the customer, as far as that costs something. */
export interface Delivery {
  orderPickup: boolean | null;
  dineIn: boolean | null;
  address: Address | null;
  /** The store with its terms for the address; none where it doesn't deliver there. */
  terms?: ValidStore;
  /** The store looks at the grand total, not at the goods, for its minimum and for free delivery. */
  byGrandTotal?: boolean;
}

export interface DeliveryCharge {
  /** Decimal text, as the server takes it. */
  cost: string;
  /** Waived, because the order is large enough. */
  free: boolean;
  /** The goods have a charge of their own, which took the place of the area's. */
  isProductCharge: boolean;
}

/** The totals of a priced order. Its delivery cost is what the grand total holds. */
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

/** Both exactly false: a customer who has not chosen yet pays for no delivery. */
export const isDelivered = ({ orderPickup, dineIn }: Pick<Delivery, 'orderPickup' | 'dineIn'>): boolean =>
  orderPickup === false && dineIn === false;

/** What delivery costs for an order of these totals; before the first price only the way counts. */
export function deliveryCharge(delivery: Delivery, totals?: Totals | null, lines?: Lines): DeliveryCharge {
  const { address, terms } = delivery;
  if (!isDelivered(delivery) || !terms) return { cost: '0', free: false, isProductCharge: false };

  const productCharge = totals && hasOnlyOmittedProducts(totals) && Math.max(0, ...(lines ?? []).map(chargeOf));
  if (productCharge) return { cost: toTenths(productCharge), free: false, isProductCharge: true };

  const cost = deliveryCost(terms, address);
  const limit = Number(terms.free_delivery_over_amount);
  const free = !!totals && limit > 0 && priceValue(cost) > 0 && countedAmount(delivery, totals) > limit;
  return { cost: free ? '0' : cost, free, isProductCharge: false };
}

/** With two decimals, null when nothing is missing or nothing has to be reached. */
export function missingToMinimum(delivery: Delivery, totals: Totals): string | null {
  const { orderPickup, dineIn, terms } = delivery;
  const minimum = priceValue(terms?.minOrder);
  const exempt = hasOnlyOmittedProducts(totals) && priceValue(totals.deliveryCost) > 0;
  if (!minimum || orderPickup || dineIn || exempt) return null;
  const missing = round(minimum - countedAmount(delivery, totals), 2);
  return missing > 0 ? missing.toFixed(2) : null;
}

/** Ice, newspapers: what comes along with an order but does not make one. */
const hasOnlyOmittedProducts = ({ subtotal, subtotalOfOmittedProductsFromMinOrder: omitted }: Totals): boolean =>
  Number(omitted) > 0 && Number(omitted) === Number(subtotal);

const chargeOf = ({ extra_delivery_charge }: Pick<CartProduct, 'extra_delivery_charge'>) =>
  priceValue(extra_delivery_charge);

/** How much of the order counts for the store's limits; not a number, so below and above none, when a total is missing. */
function countedAmount({ byGrandTotal }: Delivery, totals: Totals): number {
  const total = byGrandTotal
    ? Number(totals.grand_total) - Number(totals.deliveryCost)
    : Number(totals.subtotal) + Number(totals.cartCustomOptionsTotalPrice);
  const omitted =
    Number(totals.subtotalOfOmittedCartCustomOptionsFromMinOrder) +
    Number(totals.subtotalOfOmittedProductsFromMinOrder);
  return round(total - omitted, 2);
}

/** What the way to an address costs, whatever is ordered. */
export function deliveryCost(terms: ValidStore, address: Address | null): string {
  if (terms.delivery_cost_per_kilometer_active) return distanceCharge(terms, kilometresTo(terms, address));
  return roundToTenths(`${terms.deliveryCost ?? 0}`.replace(',', '.'));
}

/** Zero is sent as the server wrote it: "0" and "0.00" both say that delivery is free. */
const roundToTenths = (amount: string) => (Number(amount) ? toTenths(Number(amount)) : amount);

/** The distance that a store charges by. Without one of its kind an estimate of the road stands in. */
export function kilometresTo({ store_id, calculation_type }: ValidStore, address: Address | null): number {
  const road = address?.distance_by_store_id?.[store_id];
  if (calculation_type !== 'radius') return road?.distance ?? 0;
  return address?.radius_distance_by_store_id?.[store_id] || (road?.estimated ? road.distance : 0);
}

function distanceCharge(terms: DeliveryTerms, distance: number): string {
  const { charge_after_distance: freeMetres, step_active, step_distance, fixed_charge } = terms;
  const kilometres = terms.distance_charge_type === 'levels' ? chargeLevel(distance, levelStep(terms)) : distance;
  const metres = Math.max(0, round(kilometres * 1000 - (Number(freeMetres) || 0), 2));
  const charged = freeMetres ? round(metres / 1000, 2) : kilometres;
  const units = step_active && step_distance ? Math.floor(metres / step_distance) : charged;
  return roundToTenths((priceValue(terms.deliveryCost) * units + priceValue(fixed_charge)).toFixed(2));
}

/** Metres of one level. */
export const levelStep = ({ step_active, step_distance }: DeliveryTerms): number =>
  (step_active && step_distance) || 1000;

/** The kilometres that are charged where a distance is rounded up to whole steps of so many metres. */
export const chargeLevel = (kilometres: number, step: number): number =>
  round((Math.ceil(round(kilometres * 1000, 2) / step) * step) / 1000, 2);
