import type { CartCustomOption, CartCustomOptionChoice } from '../../core/records/cart';

/**
 * A store's extras for the whole order, with what the customer chose of them before: nothing but that, so that no extra
 * comes back that was taken out. Prices are always the store's.
 */
export const withSavedChoices = (
  options: CartCustomOption[],
  saved: Pick<CartCustomOption, 'timestamp' | 'choices'>[] | null,
): CartCustomOption[] =>
  saved
    ? options.map(option => {
        const before = saved.find(({ timestamp }) => timestamp === option.timestamp)?.choices ?? [];
        return { ...option, choices: option.choices?.map(choice => withSaved(choice, before)) };
      })
    : options;

function withSaved(choice: CartCustomOptionChoice, saved: CartCustomOptionChoice[]): CartCustomOptionChoice {
  const { qty = 0, selected = false, text } = saved.find(({ timestamp }) => timestamp === choice.timestamp) ?? {};
  return { ...choice, qty, selected, text };
}
