import type { Product } from './records/product';

/** Returns what the customer chose in a cart line, to compare lines without the prices and texts that servers add. */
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
    // Servers also list options without a selected choice.
    .filter(({ text, selected: chosen }) => text || chosen.length),
];
