import { round } from 'es-toolkit';
import type { CartCustomOption } from '../../core/records/cart';
import type { Bags, Product } from '../../core/records/product';
import { isMeasured } from '../cart-lines/cart-lines';
import { chosenIn } from '../options/choices';
import { priceValue } from './prices';

/** How many taxed wrappers a product takes with what is chosen in it. What does not fill a whole one takes none. */
export function wrapperCount(product: Product, before = 0, parents = 1): number {
  const units = isMeasured(product) ? 1 : (product.quantity ?? 1);
  const chosen = (product.options ?? []).flatMap(chosenIn);
  const inside = chosen.flatMap(choice => (choice.bundle && choice.bundled_product) || []);
  const add = (count: number, { plasticWrapperTax, plasticWrapperTaxWeight }: Bags, pieces = 1) =>
    plasticWrapperTax
      ? Math.floor(round(count + units * pieces * (Number(plasticWrapperTaxWeight) || 0) * parents, 6))
      : count;

  const withBundled = inside.reduce((count, child) => wrapperCount(child, count, units), before);
  return chosen.reduce((count, choice) => add(count, choice, choice.quantity), add(withBundled, product));
}

/** What the customer pays for a product's wrappers, where a store charges for them. */
export function wrapperFee(product: Product, selections: readonly CartCustomOption[] | null): number {
  const tax = selections?.find(({ preNameId, active }) => preNameId === 'plastic_wrapper_tax' && active);
  return round(priceValue(tax?.choices?.[0]?.price) * wrapperCount(product), 2);
}
