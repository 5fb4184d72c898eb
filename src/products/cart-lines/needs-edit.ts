import type { OptionChoice, Product, ProductOption } from '../../core/records/product';
import { isAvailable } from '../availability/availability';
import { changeBundled } from '../options/change-choices';

/**
 * Sets `needsEdit` if the product or one of its selected choices is no longer available. Does the same for the products
 * in its bundles.
 */
export function markNeedsEdit<P extends Product>(product: P): P {
  return { ...changeBundled(product, markNeedsEdit), needsEdit: !product.gift && isPartlyUnavailable(product) };
}

const isPartlyUnavailable = (product: Product): boolean =>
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
