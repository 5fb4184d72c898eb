import type { OptionChoice, ProductOption } from '../../core/records/product';
import { isAvailable, isOffered } from '../availability/offered';
import { canGrow, withChoice } from './choices';
import { fittingQuantity, stepOf } from './quantities';

/** Puts what a customer once chose onto the options as they are offered now; what has vanished since stays out. */
export function replayOptions(options: ProductOption[], line: ProductOption[]): ProductOption[] {
  return options.map(option => {
    const old = line.find(({ option_id }) => option_id === option.option_id);
    if (!old) return option;
    return option.type === 'field' ? { ...option, text: old.text } : replayChoices(option, old);
  });
}

function replayChoices(option: ProductOption, { choices = [] }: ProductOption): ProductOption {
  const empty = { ...option, choices: option.choices?.map(choice => ({ ...choice, is_preselected: false })) };
  return choices.filter(choice => choice.is_preselected).reduce(replayChoice, empty);
}

function replayChoice(option: ProductOption, old: OptionChoice): ProductOption {
  const choice = option.choices?.find(({ choice_id }) => choice_id === old.choice_id);
  if (!choice || !isOffered(choice) || !isAvailable(option) || !canGrow(option)) return option;

  const { selected_timestamp, bundled_product, quantity = 1 } = old;
  const steps = Math.round(quantity / stepOf(choice));
  return withChoice(option, {
    ...choice,
    is_preselected: true,
    quantity: fittingQuantity(option, choice, steps),
    ...(selected_timestamp && { selected_timestamp }),
    ...(bundled_product && { bundled_product }),
  });
}
