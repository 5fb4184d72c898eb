/** Company details for an invoice. `vatNumber` identifies the entry in the customer's list. */
export interface InvoiceData {
  vatNumber: string;
  company_name?: string;
  company_address?: string;
  vatOffice?: string;
  activity?: string;
  /** True if the server found the VAT number in the official register. */
  checked?: boolean;
  /** Id of the company in the store's back office. Products and prices can depend on it. */
  migration_customer_id?: string;
  timestamp?: number;
  enabled?: boolean;
  selected?: boolean;
}
