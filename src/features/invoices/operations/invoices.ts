import { doc, type Transaction } from 'firebase/firestore';
import { mergeInvoice, PRICE } from '@/domain/invoices/merge';
import { readStoredInvoice } from '@/domain/invoices/stored';
import type { ServerFileResult } from '@/domain/records/file';
import type { Invoice } from '@/domain/records/invoice';
import { extractError } from '@/domain/utils/errors';
import { withoutUndefined } from '@/domain/utils/mergeChanges';
import { logFirebaseEvent } from '@/services/analytics/firebaseAnalytics';
import { callAppServer, requestFile } from '@/services/server/appServer';
import { addReceipt, readArrived } from '@/services/server/receipts';
import { recallTries, type Try } from '@/services/server/recallTries';
import { saveOnline } from '@/services/server/saveOnline';
import { transact } from '@/services/server/transact';
import { ActionTypes } from '@/store/actionTypes';
import type { AppThunk } from '@/store/dispatch';
import { getCompany } from '@/store/selectors';
import { invoicesOf } from '../references';

/**
 * Lays what was edited since the invoice was `opened` over what is stored, and answers with what that led to. A send may end
 * after its company was left: it names the `pin`.
 */
export function updateInvoice(
  edited: Invoice,
  { opened, isNew, pin }: { opened: Invoice; isNew: boolean; pin: string },
): AppThunk<Promise<Invoice>> {
  return async (dispatch) => {
    const reference = doc(invoicesOf(pin), edited.id);
    const write = async (transaction: Transaction, sent: readonly Try<Invoice>[], name: string): Promise<Invoice> => {
      const [snapshot, arrived] = await Promise.all([transaction.get(reference), readArrived(transaction, sent)]);
      const stored = snapshot.data();
      if (!stored && (arrived || !isNew)) throw new Error('record-deleted');
      const merged = stored
        ? mergeInvoice(readStoredInvoice(edited.id, stored), arrived ?? opened, edited, PRICE)
        : edited;
      transaction.set(reference, withoutUndefined(merged));
      addReceipt(transaction, name);
      return merged;
    };
    void logFirebaseEvent('updateInvoice');
    dispatch({ type: ActionTypes.INVOICE_UPDATE, invoice: edited });
    try {
      const invoice = await recallTries(opened, edited, (sent, name) =>
        saveOnline(() => transact((transaction) => write(transaction, sent, name))),
      );
      dispatch({ type: ActionTypes.INVOICE_UPDATE_SUCCESS, invoice });
      return invoice;
    } catch (error) {
      dispatch({ type: ActionTypes.INVOICE_UPDATE_FAILURE, error: extractError(error) });
      throw error;
    }
  };
}

/** Deletes an invoice as the user was `asked` about it: a draft that has been sent since stays. */
export function deleteInvoice(asked: Pick<Invoice, 'id' | 'status'>): AppThunk<Promise<void>> {
  return async (_, getState) => {
    const reference = doc(invoicesOf(getCompany(getState()).pin), asked.id);
    void logFirebaseEvent('deleteInvoice');
    const remove = async (transaction: Transaction) => {
      const stored = (await transaction.get(reference)).data();
      // Old drafts have none.
      const { status = 'draft' } = stored ?? {};
      if (asked.status === 'draft' && status !== 'draft') throw new Error('invoice-sent');
      transaction.delete(reference);
    };
    await saveOnline(() => transact(remove));
  };
}

/** The number of an invoice that is stored for this client. No other one gets it, and asking again gives the same. */
export async function claimInvoiceNumber(invoiceId: string, companyPin: string, client: string): Promise<string> {
  const response = await callAppServer('invoices/number', { invoiceId, companyPin, client });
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
