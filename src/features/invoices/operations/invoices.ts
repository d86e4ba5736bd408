import { doc, type Transaction } from 'firebase/firestore';
import { mergeInvoice, startOfInvoiceEdit } from '@/domain/invoices/merge';
import { readStoredInvoice } from '@/domain/invoices/stored';
import type { ServerFileResult } from '@/domain/records/file';
import type { Invoice } from '@/domain/records/invoice';
import { extractError } from '@/domain/utils/errors';
import { withoutUndefined } from '@/domain/utils/mergeChanges';
import { logFirebaseEvent } from '@/services/analytics/firebaseAnalytics';
import { callAppServer, requestFile } from '@/services/server/appServer';
import { removeDocument } from '@/services/server/saveDocument';
import { saveOnline } from '@/services/server/saveOnline';
import { transact } from '@/services/server/transact';
import { ActionTypes } from '@/store/actionTypes';
import type { AppThunk } from '@/store/dispatch';
import { getCompany } from '@/store/selectors';
import { invoicesOf } from '../references';

/**
 * Lays what was edited over what is stored, and answers with what that led to. `sent` are the tries since it was
 * `opened` that had no answer. A send may end after its company was left: it names the `pin`.
 */
export function updateInvoice(
  edited: Invoice,
  { opened, sent = [], isNew, pin }: { opened: Invoice; sent?: readonly Invoice[]; isNew: boolean; pin: string },
): AppThunk<Promise<Invoice>> {
  return async (dispatch) => {
    const reference = doc(invoicesOf(pin), edited.id);
    const layEdit = (stored: Invoice) => mergeInvoice(stored, startOfInvoiceEdit(stored, opened, sent, edited), edited);
    const write = async (transaction: Transaction): Promise<Invoice> => {
      const stored = (await transaction.get(reference)).data();
      if (!stored && !isNew) throw new Error('record-deleted');
      const merged = stored ? layEdit(readStoredInvoice(edited.id, stored)) : edited;
      transaction.set(reference, withoutUndefined(merged));
      return merged;
    };
    void logFirebaseEvent('updateInvoice');
    dispatch({ type: ActionTypes.INVOICE_UPDATE, invoice: edited });
    try {
      const invoice = await saveOnline(() => transact(write));
      dispatch({ type: ActionTypes.INVOICE_UPDATE_SUCCESS, invoice });
      return invoice;
    } catch (error) {
      dispatch({ type: ActionTypes.INVOICE_UPDATE_FAILURE, error: extractError(error) });
      throw error;
    }
  };
}

export function deleteInvoice(invoiceId: string): AppThunk<Promise<void>> {
  return async (_, getState) => {
    const invoices = invoicesOf(getCompany(getState()).pin);
    void logFirebaseEvent('deleteInvoice');
    await removeDocument(doc(invoices, invoiceId));
  };
}

/** The number of a stored invoice. No other one gets it, and asking again gives the same. */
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
