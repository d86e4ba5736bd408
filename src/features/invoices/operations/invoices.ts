import { deleteDoc, doc, getDocFromServer, setDoc } from 'firebase/firestore';
import { readStoredInvoice } from '@/domain/invoices/stored';
import type { ServerFileResult } from '@/domain/records/file';
import type { Invoice } from '@/domain/records/invoice';
import { extractError } from '@/domain/utils/errors';
import { logFirebaseEvent } from '@/services/analytics/firebaseAnalytics';
import { callAppServer, requestFile } from '@/services/server/appServer';
import { saveOnline } from '@/services/server/saveOnline';
import { withTimeLimit } from '@/services/server/withTimeLimit';
import { ActionTypes } from '@/store/actionTypes';
import type { AppThunk } from '@/store/dispatch';
import { getCompany } from '@/store/selectors';
import { invoicesOf } from '../references';

/** Writes it whole. A send may end after its company was left: it names the `pin`. */
export function updateInvoice(invoice: Invoice, pin?: string): AppThunk<Promise<void>> {
  return async (dispatch, getState) => {
    const invoices = invoicesOf(pin ?? getCompany(getState()).pin);
    void logFirebaseEvent('updateInvoice');
    dispatch({ type: ActionTypes.INVOICE_UPDATE, invoice });
    try {
      await saveOnline(() => setDoc(doc(invoices, invoice.id), invoice));
      dispatch({ type: ActionTypes.INVOICE_UPDATE_SUCCESS, invoice });
    } catch (error) {
      dispatch({ type: ActionTypes.INVOICE_UPDATE_FAILURE, error: extractError(error) });
      throw error;
    }
  };
}

/** As it is on the server; nothing when it is gone. */
export async function readInvoice(id: string, pin: string): Promise<Invoice | undefined> {
  const stored = (await withTimeLimit(getDocFromServer(doc(invoicesOf(pin), id)))).data();
  return stored && readStoredInvoice(id, stored);
}

export function deleteInvoice(invoiceId: string): AppThunk<Promise<void>> {
  return async (_, getState) => {
    const invoices = invoicesOf(getCompany(getState()).pin);
    void logFirebaseEvent('deleteInvoice');
    await saveOnline(() => deleteDoc(doc(invoices, invoiceId)));
  };
}

/** The number of a stored draft. No other invoice gets it, and asking again gives the same. */
export async function claimInvoiceNumber(invoiceId: string, companyPin: string): Promise<string> {
  const response = await callAppServer('invoices/number', { invoiceId, companyPin });
  const { number }: { number?: string } = await response.json();
  if (!number) throw new Error('invalid_data');
  return number;
}

/** Has the server make the file and mail it: once for a `sendId`, unless the invoice was changed. */
export function sendInvoice(
  invoice: Invoice,
  companyPin: string,
  email: string | undefined,
  senderEmail: string | null | undefined,
  sendId: string,
): Promise<ServerFileResult> {
  return requestFile('invoices/send', { invoice, companyPin, email, senderEmail, sendId });
}

export function downloadInvoice(invoice: Invoice, companyPin: string): Promise<ServerFileResult> {
  return requestFile('invoices/download', { invoice, companyPin });
}
