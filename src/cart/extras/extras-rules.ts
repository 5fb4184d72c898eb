import { round, sortBy } from 'es-toolkit';
import { selectedExtraChoices, isApplicable, isAutomatic } from '../../checkout/price/order-extras';
import { euro, priceValue } from '../../core/euro';
import type { CartCustomOption, CartCustomOptionChoice } from '../../core/records/cart';
import type { Amount, Timestamp } from '../../core/records/scalars';

type OrderMethods = Parameters<typeof isApplicable>[1];

/** The options that this order can choose from, as they are listed: ticks and words before quantities. */
export const offeredExtras = (options: readonly CartCustomOption[], order: OrderMethods): CartCustomOption[] =>
  sortBy(
    options.filter(option => !isAutomatic(option) && isApplicable(option, order)),
    [option => Number(!!option.qtyEnabled), option => option.position || Infinity, option => option.title ?? ''],
  );

/** An option with one choice changed. Of radio buttons one alone is chosen. */
export const withChangedChoice = (
  option: CartCustomOption,
  timestamp: Timestamp,
  changes: Partial<CartCustomOptionChoice>,
): CartCustomOption => ({
  ...option,
  choices: option.choices?.map(choice => {
    if (choice.timestamp === timestamp) return { ...choice, ...changes };
    const replaced = option.type === 'radio' && changes.selected;
    return replaced ? { ...choice, selected: false, ...(option.qtyEnabled && { qty: 0 }) } : choice;
  }),
});

/** A press on a radio button or on a tick box; a radio button with a quantity starts at its smallest. */
export const withToggledChoice = (
  option: CartCustomOption,
  { timestamp, min }: CartCustomOptionChoice,
  selected: boolean,
) =>
  withChangedChoice(option, timestamp, {
    selected,
    ...(option.qtyEnabled && { qty: selected ? Math.max(min ?? 0, 1) : 0 }),
  });

/**
 * The quantity after a press on minus or plus; nothing where it has come to its end. What the customer has put in can be
 * taken out again; only what the store has put in itself keeps its least quantity.
 */
export function nextQuantity(
  { type, preNameId }: CartCustomOption,
  { qty = 0, min = 0, max }: CartCustomOptionChoice,
  direction: 'decrease' | 'increase',
  preset = 0,
): number | undefined {
  const smallest = Math.max(min, 1);
  if (direction === 'increase') {
    if (!qty) return smallest;
    // A tip has no upper limit.
    return !max || qty < max || preNameId === 'delivery_tip' ? qty + 1 : undefined;
  }
  if (qty > smallest) return qty - 1;
  const isFixed = type === 'radio' || (min > 0 && preset >= min);
  return qty && !isFixed ? 0 : undefined;
}

/** What a courier can be given with one press, in pieces of such a price. A single amount to choose from is no choice. */
export function tipsOf(price: Amount | undefined): { text: string; qty: number }[] {
  const tips = [0.5, 1, 2, 5]
    .map(amount => ({
      text: euro(Number.isInteger(amount) ? `${amount}` : amount),
      qty: round(amount / priceValue(price), 6),
    }))
    .filter(({ qty }) => Number.isInteger(qty));
  return tips.length > 1 ? tips : [];
}

/** Something has to be chosen, and nothing is. What can't be had now need not be chosen. */
export const lacksChoice = (option: CartCustomOption): boolean =>
  !!option.isRequired &&
  !option.qtyEnabled &&
  !!option.choices?.some(({ outOfPeriod }) => !outOfPeriod) &&
  !selectedExtraChoices(option).length;

/** How much an order has to cost for a choice that it takes; nothing where it does. */
export const missedMinimum = (
  { minOrderCheckChoices }: CartCustomOption,
  { minOrder }: CartCustomOptionChoice,
  total: Amount | undefined,
): string | undefined =>
  minOrderCheckChoices && priceValue(total) && priceValue(minOrder) > priceValue(total)
    ? priceValue(minOrder).toFixed(2)
    : undefined;

const keyPrefix = 'cartCustomOptions';

/** What keeps the order from going out, the options in question named. */
export function judgeExtras(
  options: CartCustomOption[],
  total: Amount | undefined,
  translate: (key: string) => string,
) {
  const isRequiredOptions = options.filter(lacksChoice);
  const tooSmall = options
    .filter(({ qtyEnabled }) => !qtyEnabled)
    .flatMap(option => {
      const minimum = selectedExtraChoices(option).flatMap(choice => missedMinimum(option, choice, total) ?? [])[0];
      return minimum ? { option, text: `${translate(`${keyPrefix}.option-has-min-order`)} ${euro(minimum)}` } : [];
    });
  return {
    errorMessages: [...isRequiredOptions.map(missingChoiceText), ...tooSmall.map(({ text }) => text)],
    isRequiredOptions,
    minOrderOptions: tooSmall.map(({ option }) => option),
  };
}

/** Key of what a customer reads who has left out an option. */
export const missingChoiceText = ({ type }: CartCustomOption): string =>
  `${keyPrefix}.you-have-to-${type === 'text' ? 'write-something' : 'select-one-choice'}`;
