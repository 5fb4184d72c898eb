import type { OptionChoice, Product, ProductOption } from '../../core/records/product';
import { isOrderable } from '../availability/availability';
import { isSoldByWeight, nextWeight } from '../cart-lines/cart-lines';
import type { BundleSlot } from './bundles';
import { selectedChoices } from './choices';

/*
 * A counted part is a product in a bundle for which the customer only chooses the quantity, beginning at 0. If the part
 * is sold in packs, one of its choices stands for the pack. The quantity of that choice is the number of packs.
 */

export function isCountedPart({ bundle, bundle_options, choices = [] }: ProductOption): boolean {
  const [choice, ...otherChoices] = choices;
  return !!(
    bundle &&
    bundle_options?.preselectedQuantityZero &&
    !otherChoices.length &&
    choice?.bundle &&
    choice.bundle_options?.enable_bundle_product_quantity
  );
}

/**
 * Checks whether the page shows the quantity of a counted part. It doesn't if the part isn't ticked, for example because
 * its product couldn't be loaded. The customer then has to choose the part like any other.
 */
export const showsPartQuantity = (option: ProductOption): boolean =>
  isCountedPart(option) && selectedChoices(option).length > 0;

export const isCountedSlot = ({ product, choice }: BundleSlot): boolean =>
  !!product.options?.some(option => isCountedPart(option) && option.choices![0].choice_id === choice.choice_id);

/**
 * Sets the quantity of `part`. If the part is sold in packs, also sets the number of packs. A part in packs that can't
 * be ordered now gets the quantity 0.
 */
export function setPartQuantity(option: ProductOption, part: Product, requestedQuantity: number): Product {
  const packChoice = packChoiceOf(option, part);
  if (!packChoice) return { ...part, quantity: requestedQuantity };
  const quantity = isOrderable(part) ? requestedQuantity : 0;
  const packCount = Math.round(quantity / Number(packChoice.productQuantityMultiplier));
  const changedPackChoice = { ...packChoice, is_preselected: !!packCount, quantity: packCount || 1 };
  return {
    ...part,
    quantity,
    options: part.options?.map(partOption => ({
      ...partOption,
      choices: partOption.choices?.map(old => (old === packChoice ? changedPackChoice : old)),
    })),
  };
}

/** Returns the part after a press on plus or minus. Its quantity stays the same if the press would exceed a limit. */
export function stepPart(option: ProductOption, part: Product, direction: 'increase' | 'decrease'): Product {
  const packChoice = packChoiceOf(option, part);
  if (!packChoice && isSoldByWeight(part)) return setPartQuantity(option, part, nextWeight(part, direction));
  const { quantity = 1 } = part;
  const packSize = Number(packChoice?.productQuantityMultiplier) || 1;
  const nextQuantity = direction === 'increase' ? quantity + packSize : quantity - packSize;
  return setPartQuantity(option, part, nextQuantity < 0 ? quantity : nextQuantity);
}

/** Returns the quantity to display: the number of packs if the part is sold in packs. */
export function displayedQuantity(option: ProductOption, part: Product): number {
  const { quantity = 1 } = part;
  return Math.round(quantity / Number(packChoiceOf(option, part)?.productQuantityMultiplier)) || quantity;
}

function packChoiceOf(option: ProductOption, { options = [] }: Product): OptionChoice | undefined {
  if (!isCountedPart(option) || !option.choices![0].bundle_options?.bundleProductQuantityMultiplierFromChoices) return;
  return options
    .find(({ rdc_migrated }) => rdc_migrated)
    ?.choices?.find(({ productQuantityMultiplier }) => Number(productQuantityMultiplier) > 1);
}

/**
 * Ticks all counted parts, because only their quantity decides whether they are ordered. Cart lines omit parts with the
 * quantity 0.
 */
export const withEmptyParts = <P extends Product>(product: P): P => ({
  ...product,
  options: product.options?.map(option =>
    isCountedPart(option)
      ? { ...option, choices: option.choices?.map(choice => ({ ...choice, is_preselected: true })) }
      : option,
  ),
});

export const withoutEmptyParts = <P extends Product>(product: P): P => ({
  ...product,
  options: product.options?.map(option =>
    option.bundle && option.bundle_options?.preselectedQuantityZero
      ? { ...option, choices: option.choices?.map(untickEmptyPart) }
      : option,
  ),
});

const untickEmptyPart = (choice: OptionChoice): OptionChoice =>
  choice.bundle && choice.bundled_product?.quantity === 0
    ? { ...choice, is_preselected: false, bundled_product: { ...choice.bundled_product, quantity: 1 } }
    : choice;
