import type { Amount } from './records/scalars';

/** Money as it shows everywhere: the way its server wrote it. In templates `| euro`. */
export const euro = (amount: Amount | null | undefined): string => (amount == null ? '' : `${amount}€`);

/** Reads "4.50€" and "4,50" as well as 4.5; what cannot be read is 0. */
export const priceValue = (price: Amount | null | undefined): number =>
  typeof price === 'number' ? price : parseFloat((price ?? '').replace('€', '').replace(',', '.')) || 0;
