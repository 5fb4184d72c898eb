import type { Offered, Product } from '../core/records/product';
import type { DeliveryKind } from './prices';

/** Offered at all, and to be had now. */
const verdicts = ({ activeTotal, availableTotal, active, available }: Offered): [boolean, boolean] => {
  const given = [activeTotal, availableTotal].every(verdict => (verdict ?? 'null') !== 'null');
  return given ? [!!activeTotal, !!availableTotal] : [!!active, !!available];
};

export const isOffered = (record: Offered): boolean => verdicts(record).every(Boolean);

export const isAvailable = (record: Offered): boolean => verdicts(record)[1];

/** A product that names no delivery method is offered for every one. */
export function isOfferedFor({ delivery, pickup, dinein }: Product, kind: DeliveryKind): boolean {
  if (!kind || kind === 'none' || !(delivery || pickup || dinein)) return true;
  return !!{ delivery, takeaway: pickup, dinein, altdinein: dinein }[kind];
}
