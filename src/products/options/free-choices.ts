import { sortBy } from 'es-toolkit';
import { priceValue } from '../../core/euro';
import type { OrderType } from '../../core/records/delivery';
import type { OptionChoice, ProductOption } from '../../core/records/product';
import { isSet, pickPrice } from '../prices/prices';
import { isChosen, wholeNumber } from './choices';

/**
 * Gives the option's free units to its ticked choices. Depending on the option, the units go to the cheapest choices,
 * to the topmost ones, or to those that were ticked first.
 */
export function assignFreeUnits(option: ProductOption, orderType: OrderType | null): ProductOption {
  const { choices = [], freeChoicesbyPriceSkipZeros: skipsZeroPrices } = option;
  let remainingUnits = wholeNumber(option.freeChoices);
  const changes = new Map<OptionChoice, Partial<OptionChoice>>();

  for (const choice of sortBy(choices, [sortKeyOf(option, orderType)])) {
    if (skipsZeroPrices && !isSet(priceOf(choice, orderType))) continue;
    const { quantity = 1 } = choice;
    const isFree = remainingUnits > 0 && isChosen(choice);
    // Half a unit of a choice uses up a whole free unit, but the customer gets only this half for free.
    const freeQuantity = !isFree ? 0 : quantity > 1 ? Math.min(quantity, remainingUnits) : quantity;
    if (isFree) remainingUnits -= Math.max(1, freeQuantity);
    changes.set(choice, { isFree, freeQuantity });
  }
  return { ...option, choices: choices.map(choice => ({ ...choice, ...changes.get(choice) })) };
}

/**
 * Returns a function that ranks choices: the choice with the lowest number gets free units first. Choices without a
 * price or time come last. Choices of equal rank keep their position.
 */
function sortKeyOf(option: ProductOption, orderType: OrderType | null): (choice: OptionChoice) => number {
  if (option.freeChoicesByPosition) return () => 0;
  if (option.freeChoicesBySelectionOrder) return choice => Number(choice.selected_timestamp) || Infinity;
  return choice => {
    const price = priceOf(choice, orderType);
    return (price ?? '') === '' ? Infinity : priceValue(price);
  };
}

/** Ignores the special prices of some tables (`altdinein`), so that the same choices are free at all tables. */
const priceOf = (choice: OptionChoice, orderType: OrderType | null) =>
  pickPrice(choice, orderType === 'altdinein' ? 'dinein' : orderType);
