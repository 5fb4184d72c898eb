import { pick } from 'es-toolkit';
import type { Customer } from '../src/core/records/customer';
import type { InvoiceData } from '../src/core/records/invoice';

/** The public register; of any other number nothing is known. */
export const register: Required<
  Pick<InvoiceData, 'vatNumber' | 'company_name' | 'company_address' | 'vatOffice' | 'activity'>
>[] = [
  {
    vatNumber: '801234567',
    company_name: 'Μαρίνου & Σία Ο.Ε.',
    company_address: 'Οδός Αλκυόνης 4, Παγκράτι',
    vatOffice: 'Α’ Αθηνών',
    activity: 'Ζαχαροπλαστείο',
  },
  {
    vatNumber: '807654321',
    company_name: 'Ταβέρνα Το Λιμανάκι',
    company_address: 'Ακτή Γλάρων 18, Πειραιάς',
    vatOffice: 'Ε’ Πειραιά',
    activity: 'Εστιατόριο',
  },
  {
    vatNumber: '094014201',
    company_name: 'Γραφεία Ορίζοντας Α.Ε.',
    company_address: 'Λεωφόρος Ανατολής 101, Αθήνα',
    vatOffice: 'ΦΑΕ Αθηνών',
    activity: 'Υπηρεσίες γραφείου',
  },
];

const nameless = { checked: false };
const lookUp = (vatNumber: string) => {
  const found = register.find(company => company.vatNumber === vatNumber);
  return found ? { ...found, checked: true } : nameless;
};

/** A company that a wholesale store knows as its customer. */
export const tradeCustomer = (vatNumber: string, migration_customer_id: string): InvoiceData => ({
  vatNumber,
  ...lookUp(vatNumber),
  migration_customer_id,
});

/**
 * The customer's list as it is kept. A new number is looked up; what was found, and the code that selects a company's
 * prices, are for the server to say.
 */
export const keptCompanies = (before: readonly InvoiceData[], sent: readonly InvoiceData[]): InvoiceData[] =>
  sent
    .filter(({ vatNumber }) => /^\d{9}$/.test(vatNumber))
    .map(entry => {
      const typed = pick(entry, ['vatNumber', 'company_name', 'company_address', 'vatOffice', 'activity', 'timestamp']);
      const old = before.find(({ vatNumber }) => vatNumber === entry.vatNumber);
      return old
        ? { ...typed, ...pick(old, ['checked', 'migration_customer_id']) }
        : { ...typed, ...lookUp(entry.vatNumber) };
    });

/** The company as which the customer buys; it has to be one of their own. */
export const companyOf = (customer: Customer, code: string | null | undefined): InvoiceData | undefined =>
  code ? customer.invoiceData?.find(company => company.migration_customer_id === code) : undefined;
