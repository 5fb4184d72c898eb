import { isEqual } from 'es-toolkit';
import type { InvoiceData } from '../../core/records/invoice';

/** Fields that are filled in from the company register or typed by the customer. */
export const companyFields = ['company_name', 'company_address', 'vatOffice', 'activity'] as const;

export const isCompleteCompany = (entry: InvoiceData): boolean =>
  ['vatNumber' as const, ...companyFields].every(field => entry[field]);

/** Returns the entry with the same VAT number. If an old list contains the number twice, all fields have to match. */
export function findEntry(list: readonly InvoiceData[], entry: InvoiceData): InvoiceData | undefined {
  const [first, ...duplicates] = list.filter(({ vatNumber }) => vatNumber === entry.vatNumber);
  return duplicates.length ? [first, ...duplicates].find(candidate => isEqual(candidate, entry)) : first;
}
