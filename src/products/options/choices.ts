import { round, sumBy } from 'es-toolkit';
import type { OrderType } from '../../core/records/delivery';
import type { OptionChoice, ProductOption } from '../../core/records/product';
import type { Numeric } from '../../core/records/scalars';
import { isAvailable } from '../availability/availability';

/** Says a text of the dictionaries in the customer's language. */
export type Translate = (key: string) => string;

/** The conditions on the option hold, or there are none. */
export const conditionsMet = (option: ProductOption): boolean =>
  !option.dependenciesVariable?.length || !!option.showDependent;

/** Stands on the screen, though maybe greyed out while its conditions fail. */
export const isVisible = (option: ProductOption): boolean =>
  !!option.option_id && (conditionsMet(option) || !option.dependentHidden);

/** Why nothing in an option can be chosen for now: it is sold out, for take-away only, or waits for another choice. */
export type Obstacle = 'unavailable' | 'takeaway' | 'waiting';

/** What has an obstacle is not on offer: nothing in it is ticked, charged, missing or too much. */
export function obstacleTo(option: ProductOption, orderType: OrderType | null): Obstacle | undefined {
  if (!isAvailable(option)) return 'unavailable';
  if (option.pickup && orderType !== 'takeaway') return 'takeaway';
  return conditionsMet(option) ? undefined : 'waiting';
}

export const isLocked = (option: ProductOption, choice: OptionChoice, orderType: OrderType | null): boolean =>
  !!obstacleTo(option, orderType) || !isAvailable(choice);

/**
 * Unticks what can't be had. The ingredients of a dish stay in it as usual, and what waits for another choice keeps its
 * ticks for the moment when it is brought in.
 */
export function untickUnavailable(option: ProductOption, orderType: OrderType | null): ProductOption {
  const obstacle = obstacleTo(option, orderType);
  const keepsTicks = !obstacle || obstacle === 'waiting' || !!option.reverseChoices;
  return {
    ...option,
    choices: option.choices?.map(choice => ({ ...choice, is_preselected: keepsTicks && isChosen(choice) })),
  };
}

/** Ticked, and still to be had. */
export const isChosen = (choice: OptionChoice): boolean => !!choice.is_preselected && isAvailable(choice);

/** What counts of an option: nothing while it waits for another choice. */
export const selectedChoices = (option: ProductOption): OptionChoice[] =>
  conditionsMet(option) ? (option.choices?.filter(isChosen) ?? []) : [];

/** Measured choices add up their amounts. */
export const chosenUnits = (option: ProductOption): number =>
  round(
    sumBy(selectedChoices(option), choice => choice.quantity ?? 1),
    2,
  );

/** The whole number with which a limit begins; 0 is none. */
export const wholeNumber = (limit: Numeric | undefined): number => Math.max(0, parseInt(`${limit}`, 10) || 0);

export const maxUnits = (option: ProductOption): number => wholeNumber(option.maxChoices) || Infinity;

/** There is room for another step. */
export const canGrow = (option: ProductOption): boolean => chosenUnits(option) < maxUnits(option);

export const withChoice = (option: ProductOption, choice: OptionChoice): ProductOption => ({
  ...option,
  choices: option.choices?.map(former => (former.choice_id === choice.choice_id ? choice : former)),
});

/** A tick or an untick. Its time counts only where the first choices are the free ones. */
export function tickChoice(option: ProductOption, ticked: OptionChoice, isTicked: boolean, now: Date): ProductOption {
  const { selected_timestamp, ...choice } = ticked;
  const timestamp = option.freeChoicesBySelectionOrder ? isTicked && `${now.getTime()}` : selected_timestamp;
  return withChoice(option, {
    ...choice,
    is_preselected: isTicked,
    ...(timestamp && { selected_timestamp: timestamp }),
  });
}

/** Takes one choice in place of all others, or none. */
export function pickChoice(option: ProductOption, choice_id?: string): ProductOption {
  const picked = option.choices?.find(choice => choice.choice_id === choice_id);
  if (choice_id && !(picked && isAvailable(picked))) return option;
  return { ...option, choices: option.choices?.map(choice => ({ ...choice, is_preselected: choice === picked })) };
}
