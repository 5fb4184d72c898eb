import type { CartCustomOption, CartCustomOptionChoice } from '../../core/records/cart';

/** A store's extras for the whole order, with what the customer chose of them before. Prices are always the store's. */
export const withSavedChoices = (options: CartCustomOption[], saved: CartCustomOption[]): CartCustomOption[] =>
  options.map(option => {
    const before = option.active && saved.find(({ timestamp }) => timestamp === option.timestamp)?.choices;
    return before ? { ...option, choices: option.choices?.map(choice => withSaved(choice, before)) } : option;
  });

function withSaved(choice: CartCustomOptionChoice, saved: CartCustomOptionChoice[]): CartCustomOptionChoice {
  const before = saved.find(({ timestamp }) => timestamp === choice.timestamp);
  const { qty, selected = false, text = choice.text } = before ?? choice;
  const totalPrice = Number(((Number(qty) || 0) * (Number(choice.price) || 0)).toFixed(2));
  return { ...choice, qty, selected, text, totalPrice };
}
