import type { Amount } from './records/scalars';

const twoDecimals = new Intl.NumberFormat('en', { minimumFractionDigits: 2, useGrouping: false });

/**
 * Formats a price with the euro sign. A text from the server stays as it is, a number gets two decimals. Templates use
 * `| euro`.
 */
export const euro = (amount: Amount | null | undefined): string =>
  amount == null ? '' : `${typeof amount === 'number' ? twoDecimals.format(amount) : amount}€`;

/** Parses prices such as 4.5, "4,50" and "4.50€". Returns 0 for an invalid price. */
export const priceValue = (price: Amount | null | undefined): number =>
  typeof price === 'number' ? price : parseFloat((price ?? '').replace('€', '').replace(',', '.')) || 0;
