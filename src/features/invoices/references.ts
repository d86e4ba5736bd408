import type { Invoice, InvoiceSettings } from '@/domain/records/invoice';
import { collectionOf, documentOf } from '@/services/firebase/firestore';

export const invoicesOf = (pin: string) => collectionOf<Invoice>(`CompanyInvoices/${pin}/Invoices`);

/** A user has the same in every company. */
export const invoiceSettingsOf = (userId: string) => documentOf<InvoiceSettings>(`InvoiceSettings/${userId}`);
