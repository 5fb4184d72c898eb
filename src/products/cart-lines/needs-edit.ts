import type { OptionChoice, Product, ProductOption } from '../../core/records/product';
import { isAvailable } from '../availability/availability';
import { changeBundled } from '../options/change-choices';

/** Marks what can no longer be had, so that the customer chooses again, in bundled products, too. */
export function markNeedsEdit<P extends Product>(product: P): P {
  return { ...changeBundled(product, markNeedsEdit), needsEdit: !product.gift && hasUnavailablePart(product) };
}

const hasUnavailablePart = (product: Product): boolean =>
  !isAvailable(product) || !!product.options?.some(hasUnavailableChoice);

function hasUnavailableChoice(option: ProductOption): boolean {
  // Ingredients that can't be changed for now are still in the dish.
  const isOptionAvailable = isAvailable(option) || !!option.reverseChoices;
  const isStillAvailable = (choice: OptionChoice) =>
    isOptionAvailable &&
    isAvailable(choice) &&
    !(choice.bundle && choice.bundled_product && !isAvailable(choice.bundled_product));
  return !!option.choices?.some(choice => choice.is_preselected && !isStillAvailable(choice));
}
