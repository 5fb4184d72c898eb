import { round } from 'es-toolkit';
import type { OptionChoice, ProductOption } from '../../core/records/product';
import type { Numeric } from '../../core/records/scalars';
import { type Translate, allowsAnotherUnit, chosenUnits, isChosen, maxUnits, withChoice } from './choices';

const maxTypedQuantity = 1500;

interface QuantityChange {
  quantity: number;
  /** Message to show if the quantity differs from the requested one. */
  errorText?: string;
}

/**
 * Returns the quantity after a press on plus or minus. Minus keeps at least one step: to remove a choice, the customer
 * unticks it.
 */
export function stepQuantity(
  option: ProductOption,
  choice: OptionChoice,
  direction: 'increase' | 'decrease',
  translate: Translate,
): QuantityChange {
  const { quantity = 1 } = choice;
  if (!isChosen(choice)) return { quantity };

  const nextQuantity = round(direction === 'increase' ? quantity + stepOf(choice) : quantity - stepOf(choice), 2);
  if (direction === 'decrease') return { quantity: nextQuantity > 0 ? nextQuantity : quantity };
  if (!allowsAnotherUnit(withChoice(option, choice))) return { quantity, errorText: maxChoicesText(option, translate) };
  if (nextQuantity > maxQuantityOf(option, choice))
    return { quantity, errorText: maxQuantityText(choice.max_quantity, translate) };
  return { quantity: nextQuantity };
}

/** Rounds a typed quantity to whole steps and limits it to the option's maximum. */
export function limitTypedQuantity(
  option: ProductOption,
  choice: OptionChoice,
  typedNumber: number,
  translate: Translate,
): QuantityChange {
  const { quantity = 1 } = choice;
  if (!typedNumber || !isChosen(choice)) return { quantity };
  if (typedNumber > maxTypedQuantity) return { quantity, errorText: maxQuantityText(maxTypedQuantity, translate) };
  if (typedNumber > maxQuantityOf(option, choice))
    return { quantity, errorText: maxQuantityText(choice.max_quantity, translate) };

  const step = stepOf(choice);
  const steps = step === 1 ? Math.ceil(typedNumber) : Math.trunc(round(typedNumber / step, 6));
  const allowedQuantity = fittingQuantity(option, choice, steps);
  return allowedQuantity < round(steps * step, 2)
    ? { quantity: allowedQuantity, errorText: maxChoicesText(option, translate) }
    : { quantity: allowedQuantity };
}

/**
 * Converts a number of steps into a quantity of at least one step. The last step may exceed the option's maximum, as
 * with a press on plus: with steps of 2 and a maximum of 3, the highest quantity is 4.
 */
export function fittingQuantity(option: ProductOption, choice: OptionChoice, steps: number): number {
  const otherUnits = chosenUnits(withChoice(option, { ...choice, is_preselected: false }));
  const step = stepOf(choice);
  const remainingSteps = Math.ceil(round((maxUnits(option) - otherUnits) / step, 6));
  return round(Math.max(1, Math.min(steps, remainingSteps)) * step, 2);
}

export const stepOf = (choice: OptionChoice): number => Number(choice.quantityInChoicesStep) || 1;

/** Returns the choice's own maximum, which applies only if its quantity can be typed. */
const maxQuantityOf = (option: ProductOption, choice: OptionChoice): number =>
  (option.inputQuantityInChoices && Number(choice.max_quantity)) || Infinity;

const maxQuantityText = (quantity: Numeric | undefined, translate: Translate): string =>
  `${translate('product-details.options.checkbox-options.maximum-choice-quantity')}: ${quantity}`;

const maxChoicesText = ({ maxChoices }: ProductOption, translate: Translate): string =>
  `${translate('product-details.options.checkbox-options.maximum-choices-allowed')}: ${maxChoices}`;
