import type { CartCustomOption, CartCustomOptionChoice } from '../../core/records/cart';

/**
 * A store's extras for the whole order, with what the customer chose of them before: nothing but that, so that no extra
 * comes back that was taken out. One that is new to them is as the store has it, and so are all prices.
 */
export const withSavedChoices = (
  options: CartCustomOption[],
  saved: Pick<CartCustomOption, 'timestamp' | 'choices'>[] | null,
): CartCustomOption[] =>
  options.map(option => {
    const before = saved?.find(({ timestamp }) => timestamp === option.timestamp);
    if (!before) return option;
    return { ...option, choices: option.choices?.map(choice => withSavedChoice(choice, before.choices ?? [])) };
  });

function withSavedChoice(choice: CartCustomOptionChoice, saved: CartCustomOptionChoice[]): CartCustomOptionChoice {
  const before = saved.find(({ timestamp }) => timestamp === choice.timestamp);
  // Out of its hours nobody could choose it.
  if (before?.outOfPeriod) return choice;
  const { qty = 0, selected = false, text } = before ?? {};
  return { ...choice, qty, selected, text };
}
