import type { Product } from './records/product';

/**
 * Returns the customer's choices in a cart line, so that two carts can be compared. Omits prices and texts, because
 * servers add them to the line.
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
    // Ignores options in which nothing is selected, because servers add such options to cart lines.
    .filter(({ text, selected }) => text || selected.length),
];
