import { partition, round, sumBy } from 'es-toolkit';
import { priceValue } from '../../core/euro';
import type { CartCustomOption } from '../../core/records/cart';
import type { Bags, Product } from '../../core/records/product';
import { isSoldByWeight } from '../cart-lines/cart-lines';
import { selectedChoices } from '../options/choices';

/** Packed product or choice with its number of pieces. */
interface PackedItem {
  packaging: Bags;
  pieces: number;
}

/**
 * Lists everything in a product that may need packaging: the product itself, the selected choices and the bundled
 * products.
 */
function packedItemsOf(product: Product, parentCount = 1): PackedItem[] {
  const unitCount = isSoldByWeight(product) ? 1 : (product.quantity ?? 1);
  const choices = (product.options ?? [])
    .flatMap(selectedChoices)
    .flatMap((choice): PackedItem[] => [
      { packaging: choice, pieces: unitCount * (choice.quantity ?? 1) * parentCount },
      ...((choice.bundle && choice.bundled_product && packedItemsOf(choice.bundled_product, unitCount)) || []),
    ]);
  return [{ packaging: product, pieces: unitCount * parentCount }, ...choices];
}

/** Returns the number of taxed wrappers for a product with its choices. Fractions are rounded down for each item. */
export const wrapperCount = (product: Product): number =>
  sumBy(packedItemsOf(product), ({ packaging, pieces }) =>
    packaging.plasticWrapperTax ? Math.floor(round(pieces * (Number(packaging.plasticWrapperTaxWeight) || 0), 6)) : 0,
  );

/**
 * Returns the number of taxed bags for an order. Products with `separatePlasticBag`, such as pizza, don't share bags
 * with others.
 */
export function bagCount(lines: readonly Product[]): number {
  const items = lines.flatMap(line => packedItemsOf(line)).filter(({ packaging }) => packaging.plasticBugTax);
  const [separateItems, otherItems] = partition(items, ({ packaging }) => !!packaging.separatePlasticBag);
  return bagsFor(separateItems) + bagsFor(otherItems);
}

/**
 * Returns the number of bags, rounded up. Ignores a small excess: up to 0.05 of a bag, or up to 0.21 if at least one
 * bag is full.
 */
function bagsFor(items: PackedItem[]): number {
  const bagsFilled = sumBy(items, ({ packaging, pieces }) => pieces * (Number(packaging.plasticBugTaxWeight) || 0));
  const fullBags = Math.floor(round(bagsFilled, 6));
  return round(bagsFilled - fullBags, 6) > (fullBags ? 0.21 : 0.05) ? fullBags + 1 : fullBags;
}

/** Returns the tax on a product's plastic wrappers; 0 if the store charges none. */
export function wrapperFee(product: Product, selectedExtras: readonly CartCustomOption[] | null): number {
  const tax = selectedExtras?.find(({ preNameId, active }) => preNameId === 'plastic_wrapper_tax' && active);
  return round(priceValue(tax?.choices?.[0]?.price) * wrapperCount(product), 2);
}
