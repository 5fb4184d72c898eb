import { pick } from 'es-toolkit';
import type { Customer } from '../src/core/records/customer';
import type { InvoiceData } from '../src/core/records/invoice';

/** Companies that the demo finds by VAT number. They replace the public company register. */
const companyRegister: Required<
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

const unknownCompany = { checked: false };
const lookUpCompany = (vatNumber: string) => {
  const entry = companyRegister.find(company => company.vatNumber === vatNumber);
  return entry ? { ...entry, checked: true } : unknownCompany;
};

/** Returns a company that is registered as a customer of a wholesale store. */
export const wholesaleCompany = (vatNumber: string, migration_customer_id: string): InvoiceData => ({
  vatNumber,
  ...lookUpCompany(vatNumber),
  migration_customer_id,
});

/**
 * Returns the customer's companies to save. Looks up new VAT numbers in the register. Ignores `checked` and
 * `migration_customer_id` in the request: otherwise customers could get the prices of any company.
 */
export const companiesToSave = (
  savedCompanies: readonly InvoiceData[],
  sentCompanies: readonly InvoiceData[],
): InvoiceData[] =>
  sentCompanies
    .filter(({ vatNumber }) => /^\d{9}$/.test(vatNumber))
    .map(company => {
      const enteredFields = pick(company, [
        'vatNumber',
        'company_name',
        'company_address',
        'vatOffice',
        'activity',
        'timestamp',
      ]);
      const savedCompany = savedCompanies.find(({ vatNumber }) => vatNumber === company.vatNumber);
      return savedCompany
        ? { ...enteredFields, ...pick(savedCompany, ['checked', 'migration_customer_id']) }
        : { ...enteredFields, ...lookUpCompany(company.vatNumber) };
    });

/** Returns the company for which the customer orders; `undefined` if it doesn't belong to the customer. */
export const companyOf = (
  customer: Customer,
  migration_customer_id: string | null | undefined,
): InvoiceData | undefined =>
  migration_customer_id
    ? customer.invoiceData?.find(company => company.migration_customer_id === migration_customer_id)
    : undefined;
