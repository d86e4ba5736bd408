import type { Invoice } from '@/domain/records/invoice';
import { isKey } from '../shared/callers';
import { companyStands } from '../days/dayLists';
import { onDocumentWritten } from '../shared/events';
import { collection, firestore } from '../shared/firebase';

/** The next invoice of a client is numbered by how many went out. */
export const invoiceWritten = onDocumentWritten('CompanyInvoices/{pin}/Invoices/{id}', async ({ params, data }) => {
  const clients = new Set([data?.before, data?.after].map((invoice) => String(invoice?.get('client') ?? '')));
  if (!(await companyStands(params.pin))) return;
  await Promise.all([...clients].filter(isKey).map((client) => countIssued(params.pin, client)));
});

async function countIssued(pin: string, client: string): Promise<void> {
  const invoices = collection<Invoice>(`CompanyInvoices/${pin}/Invoices`);
  const issued = firestore.doc(`CompanyInvoices/${pin}/Issued/${client}`);
  await firestore.runTransaction(async (transaction) => {
    const { docs } = await transaction.get(invoices.where('client', '==', client));
    const count = docs.filter((invoice) => invoice.data().status !== 'draft').length;
    const stored: unknown = (await transaction.get(issued)).get('count');
    if ((stored ?? 0) !== count) transaction.set(issued, { count });
  });
}
