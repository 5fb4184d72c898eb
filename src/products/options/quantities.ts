import { round } from 'es-toolkit';
import type { OptionChoice, ProductOption } from '../../core/records/product';
import type { Numeric } from '../../core/records/scalars';
import { type Translate, canGrow, chosenUnits, isChosen, mostUnits, withChoice } from './choices';

/** No typed quantity goes beyond it. */
const most = 1500;

export interface QuantityChange {
  quantity: number;
  /** Why it is not what was asked for. */
  refusal?: string;
}

/** One press on plus or minus. Minus never takes the last step: the customer unticks the choice. */
export function steppedQuantity(
  option: ProductOption,
  choice: OptionChoice,
  direction: 'increase' | 'decrease',
  translate: Translate,
): QuantityChange {
  const { quantity = 1 } = choice;
  if (!isChosen(choice)) return { quantity };

  const next = round(direction === 'increase' ? quantity + stepOf(choice) : quantity - stepOf(choice), 2);
  if (direction === 'decrease') return { quantity: next > 0 ? next : quantity };
  if (!canGrow(withChoice(option, choice))) return { quantity, refusal: tooManyChoices(option, translate) };
  if (next > ownLimit(option, choice)) return { quantity, refusal: tooMuch(choice.max_quantity, translate) };
  return { quantity: next };
}

/** A typed quantity becomes whole steps, as many as the option has room for. */
export function typedQuantity(
  option: ProductOption,
  choice: OptionChoice,
  typed: number,
  translate: Translate,
): QuantityChange {
  const { quantity = 1 } = choice;
  if (!typed || !isChosen(choice)) return { quantity };
  if (typed > most) return { quantity, refusal: tooMuch(most, translate) };
  if (typed > ownLimit(option, choice)) return { quantity, refusal: tooMuch(choice.max_quantity, translate) };

  const step = stepOf(choice);
  const steps = step === 1 ? Math.ceil(typed) : Math.trunc(round(typed / step, 6));
  const fitting = fittingQuantity(option, choice, steps);
  return fitting < round(steps * step, 2)
    ? { quantity: fitting, refusal: tooManyChoices(option, translate) }
    : { quantity: fitting };
}

/** At least one step. The last one may reach over the option's maximum, as it does with plus. */
export function fittingQuantity(option: ProductOption, choice: OptionChoice, steps: number): number {
  const others = chosenUnits(withChoice(option, { ...choice, is_preselected: false }));
  const step = stepOf(choice);
  const room = Math.ceil(round((mostUnits(option) - others) / step, 6));
  return round(Math.max(1, Math.min(steps, room)) * step, 2);
}

export const stepOf = (choice: OptionChoice): number => Number(choice.quantityInChoicesStep) || 1;

/** Only choices whose quantity can be typed have a limit of their own. */
const ownLimit = (option: ProductOption, choice: OptionChoice): number =>
  (option.inputQuantityInChoices && Number(choice.max_quantity)) || Infinity;

const tooMuch = (quantity: Numeric | undefined, translate: Translate): string =>
  `${translate('product-details.options.checkbox-options.maximum-choice-quantity')}: ${quantity}`;

const tooManyChoices = ({ maxChoices }: ProductOption, translate: Translate): string =>
  `${translate('product-details.options.checkbox-options.maximum-choices-allowed')}: ${maxChoices}`;
