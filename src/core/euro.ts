import type { Amount } from './records/scalars';

/** Money as it shows everywhere: the way its server wrote it. In templates `| euro`. */
export const euro = (amount: Amount | null | undefined): string => (amount == null ? '' : `${amount}€`);
