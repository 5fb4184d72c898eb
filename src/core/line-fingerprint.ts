import type { Product } from './records/product';

/**
 * Returns everything in a cart line that the customer has chosen. Two carts are the same if these values are equal.
 * Prices and texts are left out, because servers add them to the line.
 */
export const lineFingerprint = ({ cart_id, quantity, options = [] }: Product): unknown[] => [
  cart_id,
  quantity,
  options
    .map(({ option_id, text, choices = [] }) => ({
      option_id,
      text,
      selected: choices
        .filter(choice => choice.is_preselected)
        .map(choice => [
          choice.choice_id,
          choice.quantity,
          choice.bundled_product && lineFingerprint(choice.bundled_product),
        ]),
    }))
    // Ignores options in which nothing is selected, because servers add such options to the line.
    .filter(({ text, selected }) => text || selected.length),
];
