import type { Amount } from './records/scalars';

const twoDecimals = new Intl.NumberFormat('en', { minimumFractionDigits: 2, useGrouping: false });

/** Money as it shows everywhere: a text the way its server wrote it, a number with its cents. In templates `| euro`. */
export const euro = (amount: Amount | null | undefined): string =>
  amount == null ? '' : `${typeof amount === 'number' ? twoDecimals.format(amount) : amount}€`;

/** Reads "4.50€" and "4,50" as well as 4.5; what cannot be read is 0. */
export const priceValue = (price: Amount | null | undefined): number =>
  typeof price === 'number' ? price : parseFloat((price ?? '').replace('€', '').replace(',', '.')) || 0;
