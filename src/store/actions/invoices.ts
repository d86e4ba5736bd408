import type { Invoice } from '@/domain/records/invoice';
import type { Entries, Failure } from './types';

export interface InvoiceActions {
  INVOICE_LOAD_SUCCESS: { invoices: Entries<Invoice> };
  INVOICE_LOAD_FAILURE: Failure;
  INVOICE_UPDATE: { invoice: Invoice };
  INVOICE_UPDATE_SUCCESS: { invoice: Invoice };
  INVOICE_UPDATE_FAILURE: Failure;
}
