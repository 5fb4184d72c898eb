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
function packagingOf(product: Product, parentCount = 1): Packed[] {
  const unitCount = isSoldByWeight(product) ? 1 : (product.quantity ?? 1);
  const choices = (product.options ?? [])
    .flatMap(selectedChoices)
    .flatMap((choice): Packed[] => [
      { packing: choice, pieces: unitCount * (choice.quantity ?? 1) * parentCount },
      ...((choice.bundle && choice.bundled_product && packagingOf(choice.bundled_product, unitCount)) || []),
    ]);
  return [{ packing: product, pieces: unitCount * parentCount }, ...choices];
}

/** How many taxed wrappers a product takes with what is chosen in it. What does not fill a whole one takes none. */
export const wrapperCount = (product: Product): number =>
  sumBy(packagingOf(product), ({ packing, pieces }) =>
    packing.plasticWrapperTax ? Math.floor(round(pieces * (Number(packing.plasticWrapperTaxWeight) || 0), 6)) : 0,
  );

/** How many taxed bags an order takes. Some goods, such as pizza, never share theirs with others. */
export function bagCount(lines: readonly Product[]): number {
  const items = lines.flatMap(line => packagingOf(line)).filter(({ packing }) => packing.plasticBugTax);
  const [separate, shared] = partition(items, ({ packing }) => !!packing.separatePlasticBag);
  return bagsFor(separate) + bagsFor(shared);
}

/** A little too much still fits into a bag, the more so beside a full one. */
function bagsFor(items: Packed[]): number {
  const bagsFilled = sumBy(items, ({ packing, pieces }) => pieces * (Number(packing.plasticBugTaxWeight) || 0));
  const fullBags = Math.floor(round(bagsFilled, 6));
  return round(bagsFilled - fullBags, 6) > (fullBags ? 0.21 : 0.05) ? fullBags + 1 : fullBags;
}

/** What the customer pays for a product's wrappers, where a store charges for them. */
export function wrapperFee(product: Product, selections: readonly CartCustomOption[] | null): number {
  const tax = selections?.find(({ preNameId, active }) => preNameId === 'plastic_wrapper_tax' && active);
  return round(priceValue(tax?.choices?.[0]?.price) * wrapperCount(product), 2);
}
