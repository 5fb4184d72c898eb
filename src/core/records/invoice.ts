/** Company details for an invoice; `vatNumber` is the key among a customer's entries. */
export interface InvoiceData {
  vatNumber: string;
  company_name?: string;
  company_address?: string;
  vatOffice?: string;
  activity?: string;
  /** The server found the VAT number in the register. */
  checked?: boolean;
  /** The code that the store's back office gives this company: it selects prices and products. */
  migration_customer_id?: string;
  timestamp?: number;
  enabled?: boolean;
  selected?: boolean;
}
