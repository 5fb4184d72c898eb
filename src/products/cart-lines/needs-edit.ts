import type { OptionChoice, Product, ProductOption } from '../../core/records/product';
import { isAvailable } from '../availability/availability';
import { changeBundled } from '../options/change-choices';

/** Sets `needsEdit` on a product, and on those in its bundles, if it or a chosen choice is no longer available. */
export function markNeedsEdit<P extends Product>(product: P): P {
  return { ...changeBundled(product, markNeedsEdit), needsEdit: !product.gift && hasUnavailablePart(product) };
}

const hasUnavailablePart = (product: Product): boolean =>
  !isAvailable(product) || !!product.options?.some(hasUnavailableChoice);

function hasUnavailableChoice(option: ProductOption): boolean {
  // Default ingredients stay in the dish even if the customer can't change them now.
  const isOptionAvailable = isAvailable(option) || !!option.reverseChoices;
  const isStillAvailable = (choice: OptionChoice) =>
    isOptionAvailable &&
    isAvailable(choice) &&
    !(choice.bundle && choice.bundled_product && !isAvailable(choice.bundled_product));
  return !!option.choices?.some(choice => choice.is_preselected && !isStillAvailable(choice));
}
