import type { Product } from './records/product';

/** What the customer has a say in, of a line of the cart: servers add prices, texts and verdicts of their own to it. */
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
    // Servers also name the options of which nothing was chosen.
    .filter(({ text, selected: chosen }) => text || chosen.length),
];
