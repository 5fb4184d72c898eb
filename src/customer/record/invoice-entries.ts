import { isEqual } from 'es-toolkit';
import type { InvoiceData } from '../../core/records/invoice';

/** What the register knows of a company, or the customer has to say. */
export const companyFields = ['company_name', 'company_address', 'vatOffice', 'activity'] as const;

export const isCompleteCompany = (entry: InvoiceData): boolean =>
  ['vatNumber' as const, ...companyFields].every(field => entry[field]);

/** An entry as the list has it now. Older lists may hold a number twice: then it is the one that is alike. */
export function findEntry(list: readonly InvoiceData[], entry: InvoiceData): InvoiceData | undefined {
  const [first, ...twins] = list.filter(({ vatNumber }) => vatNumber === entry.vatNumber);
  return twins.length ? [first, ...twins].find(twin => isEqual(twin, entry)) : first;
}
