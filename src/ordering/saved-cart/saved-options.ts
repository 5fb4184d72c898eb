import { differenceWith, isEqual } from 'es-toolkit';
import type { CartCustomOption, CartCustomOptionChoice } from '../../core/records/cart';
import type { Store } from '../../core/records/store';
import { AddUpdateCustomOptionSelection, ClearCartCustomOptionsSelection } from '../../core/store/cart';

/** Returns the extras for the whole order that a store offers, with its default choices. */
export const offeredExtras = (store?: Store) => (store?.cartCustomOptionsActive && store.cartCustomOptions) || [];

/** Returns actions that reset the extras to the defaults of a store, or to the saved choices. */
export const resetExtras = (store?: Store, savedOptions: CartCustomOption[] | null = null) => [
  new ClearCartCustomOptionsSelection(),
  ...withSavedChoices(offeredExtras(store), savedOptions).map(option => new AddUpdateCustomOptionSelection(option)),
];

/**
 * Merges saved choices into the store's extras for the whole order. Known extras get exactly the saved selection, so
 * that a deselected choice stays deselected. New extras keep the store's defaults. Prices always come from the store.
 */
export const withSavedChoices = (
  options: CartCustomOption[],
  savedOptions: Pick<CartCustomOption, 'timestamp' | 'choices'>[] | null,
): CartCustomOption[] =>
  options.map(option => {
    const savedOption = savedOptions?.find(({ timestamp }) => timestamp === option.timestamp);
    if (!savedOption) return option;
    return { ...option, choices: option.choices?.map(choice => withSavedChoice(choice, savedOption.choices ?? [])) };
  });

/** Returns the extras that the customer has changed, which are those that differ from the store's defaults. */
export const changedExtras = (options: CartCustomOption[] | null, defaults: CartCustomOption[] = []) =>
  differenceWith(options ?? [], defaults, isEqual);

function withSavedChoice(
  choice: CartCustomOptionChoice,
  savedChoices: CartCustomOptionChoice[],
): CartCustomOptionChoice {
  const savedChoice = savedChoices.find(({ timestamp }) => timestamp === choice.timestamp);
  // Ignores the saved selection of a choice that was unavailable when the extras were saved.
  if (savedChoice?.outOfPeriod) return choice;
  const { qty = 0, selected = false, text } = savedChoice ?? {};
  // Former versions of the app have saved some quantities as text.
  return { ...choice, qty: Number(qty) || 0, selected, text };
}
