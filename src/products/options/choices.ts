import { round, sumBy } from 'es-toolkit';
import type { OrderType } from '../../core/records/delivery';
import type { OptionChoice, ProductOption } from '../../core/records/product';
import type { Numeric } from '../../core/records/scalars';
import { isAvailable } from '../availability/availability';

/** Returns the text of a translation key in the customer's language. */
export type Translate = (key: string) => string;

/**
 * Checks whether the option is active. An option that depends on choices in other options is active only while one of
 * its conditions is met.
 */
export const conditionsMet = (option: ProductOption): boolean =>
  !option.dependenciesVariable?.length || !!option.showDependent;

/** Checks whether the option is displayed. An inactive option is greyed out, or hidden if `dependentHidden` is set. */
export const isVisible = (option: ProductOption): boolean =>
  !!option.option_id && (conditionsMet(option) || !option.dependentHidden);

/**
 * Reason why nothing in an option can be chosen: sold out, for take-away only, or waiting for a choice in another
 * option.
 */
export type Obstacle = 'unavailable' | 'takeaway' | 'waiting';

/**
 * Returns the reason why nothing in the option can be chosen, if there is one. Such an option costs nothing, and its
 * choices never count as missing.
 */
export function obstacleTo(option: ProductOption, orderType: OrderType | null): Obstacle | undefined {
  if (!isAvailable(option)) return 'unavailable';
  if (option.pickup && orderType !== 'takeaway') return 'takeaway';
  return conditionsMet(option) ? undefined : 'waiting';
}

export const isLocked = (option: ProductOption, choice: OptionChoice, orderType: OrderType | null): boolean =>
  !!obstacleTo(option, orderType) || !isAvailable(choice);

/**
 * Unticks unavailable choices. If the whole option can't be used, unticks all its choices, except default ingredients.
 * An option that waits for a choice in another option keeps its ticks, since it may become active later.
 */
export function untickUnavailable(option: ProductOption, orderType: OrderType | null): ProductOption {
  const obstacle = obstacleTo(option, orderType);
  const keepsTicks = !obstacle || obstacle === 'waiting' || !!option.reverseChoices;
  return {
    ...option,
    choices: option.choices?.map(choice => ({ ...choice, is_preselected: keepsTicks && isChosen(choice) })),
  };
}

/** Checks that a choice is ticked and available. */
export const isChosen = (choice: OptionChoice): boolean => !!choice.is_preselected && isAvailable(choice);

/** Returns the ticked choices of an option; none while the option waits for a choice in another option. */
export const selectedChoices = (option: ProductOption): OptionChoice[] =>
  conditionsMet(option) ? (option.choices?.filter(isChosen) ?? []) : [];

/** Returns the number of chosen units. Choices sold by weight count with their weight. */
export const chosenUnits = (option: ProductOption): number =>
  round(
    sumBy(selectedChoices(option), choice => Number(choice.quantity ?? 1)),
    2,
  );

/** Parses a limit and drops its decimals; 0 means no limit. */
export const wholeNumber = (limit: Numeric | undefined): number => Math.max(0, parseInt(`${limit}`, 10) || 0);

export const maxUnits = (option: ProductOption): number => wholeNumber(option.maxChoices) || Infinity;

export const allowsAnotherUnit = (option: ProductOption): boolean => chosenUnits(option) < maxUnits(option);

export const withChoice = (option: ProductOption, choice: OptionChoice): ProductOption => ({
  ...option,
  choices: option.choices?.map(former => (former.choice_id === choice.choice_id ? choice : former)),
});

/** Ticks or unticks a choice. Also stores the time if free units go to the choices that were ticked first. */
export function tickChoice(
  option: ProductOption,
  oldChoice: OptionChoice,
  isTicked: boolean,
  now: Date,
): ProductOption {
  const { selected_timestamp, ...choice } = oldChoice;
  const timestamp = option.freeChoicesBySelectionOrder ? isTicked && `${now.getTime()}` : selected_timestamp;
  return withChoice(option, {
    ...choice,
    is_preselected: isTicked,
    ...(timestamp && { selected_timestamp: timestamp }),
  });
}

/** Ticks one choice and unticks all others; without `choice_id`, unticks all. */
export function pickChoice(option: ProductOption, choice_id?: string): ProductOption {
  const pickedChoice = option.choices?.find(choice => choice.choice_id === choice_id);
  if (choice_id && !(pickedChoice && isAvailable(pickedChoice))) return option;
  return {
    ...option,
    choices: option.choices?.map(choice => ({ ...choice, is_preselected: choice === pickedChoice })),
  };
}
