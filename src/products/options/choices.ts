import { round, sumBy } from 'es-toolkit';
import type { OptionChoice, Product, ProductOption } from '../../core/records/product';
import type { Numeric } from '../../core/records/scalars';
import { isAvailable, isOffered } from '../availability/offered';

/** Says a text of the dictionaries in the customer's language. */
export type Say = (key: string) => string;

/** Ticked, and still to be had. */
export const isChosen = (choice: OptionChoice): boolean => !!choice.is_preselected && isOffered(choice);

/** Measured choices add up their amounts. */
export const chosenUnits = ({ choices = [] }: ProductOption): number =>
  round(
    sumBy(choices.filter(isChosen), choice => choice.quantity ?? 1),
    2,
  );

/** The conditions on the option hold, or there are none. */
export const isShown = (option: ProductOption): boolean =>
  !option.dependenciesVariable?.length || !!option.showDependent;

/** Stands on the screen, though maybe greyed out while its conditions fail. */
export const isListed = (option: ProductOption): boolean =>
  !!option.option_id && (isShown(option) || !option.dependentHidden);

/** Greyed out until the customer chooses something else. */
export const isWaiting = (option: ProductOption): boolean => !isShown(option) && !option.dependentHidden;

export const isLocked = (option: ProductOption, choice: OptionChoice): boolean =>
  !isAvailable(option) || !isAvailable(choice) || isWaiting(option);

/** The whole number with which a limit begins; 0 is none. */
export const wholeNumber = (limit: Numeric | undefined): number => Math.max(0, parseInt(`${limit}`, 10) || 0);

export const mostUnits = (option: ProductOption): number => wholeNumber(option.maxChoices) || Infinity;

/** There is room for another step. */
export const canGrow = (option: ProductOption): boolean => chosenUnits(option) < mostUnits(option);

export const withChoice = (option: ProductOption, choice: OptionChoice): ProductOption => ({
  ...option,
  choices: option.choices?.map(old => (old.choice_id === choice.choice_id ? choice : old)),
});

export const changeChoices = <P extends Product>(product: P, change: (choice: OptionChoice) => OptionChoice): P =>
  product.options
    ? {
        ...product,
        options: product.options.map(option => ({ ...option, choices: option.choices?.map(change) })),
      }
    : product;

/** Changes the products inside a bundle. */
export const changeBundled = <P extends Product>(product: P, change: (child: Product) => Product): P =>
  changeChoices(product, choice =>
    choice.bundle && choice.bundled_product ? { ...choice, bundled_product: change(choice.bundled_product) } : choice,
  );

/** A tick or an untick. Its time counts only where the first choices are the free ones. */
export function tickChoice(option: ProductOption, ticked: OptionChoice, on: boolean, now: Date): ProductOption {
  const { selected_timestamp, ...choice } = ticked;
  const time = option.freeChoicesBySelectionOrder ? on && `${now.getTime()}` : selected_timestamp;
  return withChoice(option, { ...choice, is_preselected: on, ...(time && { selected_timestamp: time }) });
}

/** Takes one choice in place of all others, or none. */
export function pickChoice(option: ProductOption, choice_id?: string): ProductOption {
  const picked = option.choices?.find(choice => choice.choice_id === choice_id);
  if (choice_id && !(picked && isOffered(picked))) return option;
  return { ...option, choices: option.choices?.map(choice => ({ ...choice, is_preselected: choice === picked })) };
}
