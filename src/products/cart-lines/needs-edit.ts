import type { OptionChoice, Product, ProductOption } from '../../core/records/product';
import { isAvailable } from '../availability/availability';
import { changeBundled } from '../options/change-choices';

/** Marks what can no longer be had, so that the customer chooses again, in bundled products, too. */
export function markNeedsEdit<P extends Product>(product: P): P {
  return { ...changeBundled(product, markNeedsEdit), needsEdit: !product.gift && hasLostSomething(product) };
}

const hasLostSomething = (product: Product): boolean => !isAvailable(product) || !!product.options?.some(hasLostChoice);

function hasLostChoice(option: ProductOption): boolean {
  // Ingredients that can't be changed for now are still in the dish.
  const stands = isAvailable(option) || !!option.reverseChoices;
  const canBeHad = (choice: OptionChoice) =>
    stands && isAvailable(choice) && !(choice.bundle && choice.bundled_product && !isAvailable(choice.bundled_product));
  return !!option.choices?.some(choice => choice.is_preselected && !canBeHad(choice));
}
