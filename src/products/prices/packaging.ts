import { partition, round, sumBy } from 'es-toolkit';
import { priceValue } from '../../core/euro';
import type { CartCustomOption } from '../../core/records/cart';
import type { Bags, Product } from '../../core/records/product';
import { isSoldByWeight } from '../cart-lines/cart-lines';
import { selectedChoices } from '../options/choices';

/** Something that is packed, and how many pieces of it there are. */
interface Packed {
  packing: Bags;
  pieces: number;
}

/** A product, what was chosen in it, and the same of each product that it bundles. */
function packedIn(product: Product, parents = 1): Packed[] {
  const units = isSoldByWeight(product) ? 1 : (product.quantity ?? 1);
  const inside = (product.options ?? [])
    .flatMap(selectedChoices)
    .flatMap((choice): Packed[] => [
      { packing: choice, pieces: units * (choice.quantity ?? 1) * parents },
      ...((choice.bundle && choice.bundled_product && packedIn(choice.bundled_product, units)) || []),
    ]);
  return [{ packing: product, pieces: units * parents }, ...inside];
}

/** How many taxed wrappers a product takes with what is chosen in it. What does not fill a whole one takes none. */
export const wrapperCount = (product: Product): number =>
  sumBy(packedIn(product), ({ packing, pieces }) =>
    packing.plasticWrapperTax ? Math.floor(round(pieces * (Number(packing.plasticWrapperTaxWeight) || 0), 6)) : 0,
  );

/** How many taxed bags an order takes. Some goods, such as pizza, never share theirs with others. */
export function bagCount(lines: readonly Product[]): number {
  const bagged = lines.flatMap(line => packedIn(line)).filter(({ packing }) => packing.plasticBugTax);
  const [apart, together] = partition(bagged, ({ packing }) => !!packing.separatePlasticBag);
  return bagsFor(apart) + bagsFor(together);
}

/** A little too much still fits into a bag, the more so beside a full one. */
function bagsFor(goods: Packed[]): number {
  const fill = sumBy(goods, ({ packing, pieces }) => pieces * (Number(packing.plasticBugTaxWeight) || 0));
  const full = Math.floor(round(fill, 6));
  return round(fill - full, 6) > (full ? 0.21 : 0.05) ? full + 1 : full;
}

/** What the customer pays for a product's wrappers, where a store charges for them. */
export function wrapperFee(product: Product, selections: readonly CartCustomOption[] | null): number {
  const tax = selections?.find(({ preNameId, active }) => preNameId === 'plastic_wrapper_tax' && active);
  return round(priceValue(tax?.choices?.[0]?.price) * wrapperCount(product), 2);
}
