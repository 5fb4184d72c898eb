import { round, sortBy } from 'es-toolkit';
import { selectedExtraChoices, isApplicable, isAutomatic } from '../../checkout/price/order-extras';
import { euro, priceValue } from '../../core/euro';
import type { CartCustomOption, CartCustomOptionChoice } from '../../core/records/cart';
import type { Amount, Timestamp } from '../../core/records/scalars';

type OrderMethods = Parameters<typeof isApplicable>[1];

/** Returns the options that are available for this order, sorted as on the page. Options with quantities come last. */
export const availableExtras = (options: readonly CartCustomOption[], order: OrderMethods): CartCustomOption[] =>
  sortBy(
    options.filter(option => !isAutomatic(option) && isApplicable(option, order)),
    [option => Number(!!option.qtyEnabled), option => option.position || Infinity, option => option.title ?? ''],
  );

/** Returns the option with one choice changed. Selecting a radio button deselects the others. */
export const withChangedChoice = (
  option: CartCustomOption,
  timestamp: Timestamp,
  changes: Partial<CartCustomOptionChoice>,
): CartCustomOption => ({
  ...option,
  choices: option.choices?.map(choice => {
    if (choice.timestamp === timestamp) return { ...choice, ...changes };
    const isDeselected = option.type === 'radio' && changes.selected;
    return isDeselected ? { ...choice, selected: false, ...(option.qtyEnabled && { qty: 0 }) } : choice;
  }),
});

/** Returns the option after a tap on a radio button or checkbox. A selected choice begins with its minimum quantity. */
export const withToggledChoice = (
  option: CartCustomOption,
  { timestamp, min }: CartCustomOptionChoice,
  selected: boolean,
) =>
  withChangedChoice(option, timestamp, {
    selected,
    ...(option.qtyEnabled && { qty: selected ? Math.max(min ?? 0, 1) : 0 }),
  });

/** Returns the quantity after a tap on minus or plus; `undefined` if the quantity can't change. */
export function nextQuantity(
  { type, preNameId }: CartCustomOption,
  { qty = 0, min = 0, max }: CartCustomOptionChoice,
  direction: 'decrease' | 'increase',
  presetQuantity = 0,
): number | undefined {
  const smallestQuantity = Math.max(min, 1);
  if (direction === 'increase') {
    if (!qty) return smallestQuantity;
    // Tips have no upper limit.
    return !max || qty < max || preNameId === 'delivery_tip' ? qty + 1 : undefined;
  }
  if (qty > smallestQuantity) return qty - 1;
  // Minus doesn't deselect radio buttons, or choices whose minimum quantity the store has preselected.
  const isFixed = type === 'radio' || (min > 0 && presetQuantity >= min);
  return qty && !isFixed ? 0 : undefined;
}

/** Returns the multiples of `price` for the tip buttons. Returns none if only one amount is possible. */
export function tipsOf(price: Amount | undefined): { text: string; qty: number }[] {
  const tips = [0.5, 1, 2, 5]
    .map(amount => ({
      text: euro(Number.isInteger(amount) ? `${amount}` : amount),
      qty: round(amount / priceValue(price), 6),
    }))
    .filter(({ qty }) => Number.isInteger(qty));
  return tips.length > 1 ? tips : [];
}

/** Returns whether a required option has no choice yet. Options without any available choice are not required. */
export const lacksChoice = (option: CartCustomOption): boolean =>
  !!option.isRequired &&
  !option.qtyEnabled &&
  !!option.choices?.some(({ outOfPeriod }) => !outOfPeriod) &&
  !selectedExtraChoices(option).length;

/** Returns the minimum order of a selected choice if `total` is below it. */
export const missedMinimum = (
  { minOrderCheckChoices }: CartCustomOption,
  { minOrder }: CartCustomOptionChoice,
  total: Amount | undefined,
): string | undefined =>
  minOrderCheckChoices && priceValue(total) && priceValue(minOrder) > priceValue(total)
    ? priceValue(minOrder).toFixed(2)
    : undefined;

const keyPrefix = 'cartCustomOptions';

/** Returns the errors that stop the order, with the options that caused them. */
export function validateExtras(
  options: CartCustomOption[],
  total: Amount | undefined,
  translate: (key: string) => string,
) {
  const isRequiredOptions = options.filter(lacksChoice);
  const unmetMinimums = options
    .filter(({ qtyEnabled }) => !qtyEnabled)
    .flatMap(option => {
      const minimum = selectedExtraChoices(option).flatMap(choice => missedMinimum(option, choice, total) ?? [])[0];
      return minimum ? { option, text: `${translate(`${keyPrefix}.option-has-min-order`)} ${euro(minimum)}` } : [];
    });
  return {
    errorMessages: [...isRequiredOptions.map(missingChoiceText), ...unmetMinimums.map(({ text }) => text)],
    isRequiredOptions,
    minOrderOptions: unmetMinimums.map(({ option }) => option),
  };
}

/** Returns the translation key of the error for a required option without a choice. */
export const missingChoiceText = ({ type }: CartCustomOption): string =>
  `${keyPrefix}.you-have-to-${type === 'text' ? 'write-something' : 'select-one-choice'}`;
