import type { OrderType } from '../../core/records/delivery';
import type { OptionChoice, Product, ProductOption } from '../../core/records/product';
import { isAvailable } from '../availability/availability';
import { sameChoice } from './bundles';
import { allowsAnotherUnit, obstacleTo, withChoice } from './choices';
import { fittingQuantity, stepOf } from './quantities';

/**
 * Applies the choices of a cart line or previous order to the current options. Skips choices that no longer exist or
 * are unavailable.
 */
export function replayOptions(
  product: Product,
  line: Product,
  orderType: OrderType | null,
): ProductOption[] | undefined {
  return product.options?.map(option => {
    const oldOption = line.options?.find(({ option_id }) => option_id === option.option_id);
    if (!oldOption) return option;
    if (option.type === 'field') return { ...option, text: oldOption.text };
    if (obstacleTo(option, orderType)) return option;
    // The customer has already seen the options of a product in the cart, so they count as opened.
    return replayChoices({ ...option, optionOpened: !!oldOption.optionOpened || !!line.cart_id }, oldOption);
  });
}

function replayChoices(option: ProductOption, { choices = [] }: ProductOption): ProductOption {
  const untickedOption = { ...option, choices: option.choices?.map(choice => ({ ...choice, is_preselected: false })) };
  return choices.filter(choice => choice.is_preselected).reduce(replayChoice, untickedOption);
}

function replayChoice(option: ProductOption, oldChoice: OptionChoice): ProductOption {
  const choice = option.choices?.find(sameChoice(option, oldChoice));
  if (!choice || !isAvailable(choice) || !allowsAnotherUnit(option)) return option;

  const { selected_timestamp, bundled_product, quantity = 1 } = oldChoice;
  const steps = Math.round(quantity / stepOf(choice));
  return withChoice(option, {
    ...choice,
    is_preselected: true,
    quantity: fittingQuantity(option, choice, steps),
    ...(selected_timestamp && { selected_timestamp }),
    ...(bundled_product && { bundled_product }),
  });
}
