import type { Offered } from '../../core/records/product';

/** Offered at all, and to be had now. */
const verdicts = ({ activeTotal, availableTotal, active, available }: Offered): [boolean, boolean] => {
  const given = [activeTotal, availableTotal].every(verdict => (verdict ?? 'null') !== 'null');
  return given ? [!!activeTotal, !!availableTotal] : [!!active, !!available];
};

export const isOffered = (record: Offered): boolean => verdicts(record).every(Boolean);

export const isAvailable = (record: Offered): boolean => verdicts(record)[1];
