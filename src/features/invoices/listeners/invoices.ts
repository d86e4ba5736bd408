import { getDocsFromServer, query, type QuerySnapshot, where } from 'firebase/firestore';
import { readStoredInvoice } from '@/domain/invoices/stored';
import type { Invoice } from '@/domain/records/invoice';
import { extractError } from '@/domain/utils/errors';
import { addFirestoreListener } from '@/services/listeners/firestoreListener';
import { ListenerIds, type Stop, uniqueListenerId } from '@/services/listeners/listenersManager';
import { withTimeLimit } from '@/services/server/withTimeLimit';
import { ActionTypes } from '@/store/actionTypes';
import { forCompany } from '@/store/companySwitch';
import type { AppThunk } from '@/store/dispatch';
import type { RootState } from '@/store/rootReducer';
import { getActiveUser, getCompany, isAdmin } from '@/store/selectors';
import { invoicesOf } from '../references';

export function listenToInvoices(): AppThunk<Stop> {
  return (dispatch, getState) => {
    const { pin } = getCompany(getState());
    if (!pin) return () => {};
    return addFirestoreListener(ListenerIds.INVOICES, visibleInvoices(getState()), (snapshot) =>
      dispatch(loaded(pin, snapshot)),
    );
  };
}

/** Never from the device's cache: the editor writes back all that it opens. */
export function loadInvoices(): AppThunk<Promise<void>> {
  return async (dispatch, getState) => {
    const { pin } = getCompany(getState());
    try {
      dispatch(loaded(pin, await withTimeLimit(getDocsFromServer(visibleInvoices(getState())))));
    } catch (error) {
      dispatch(forCompany(pin, { type: ActionTypes.INVOICE_LOAD_FAILURE, error: extractError(error) }));
      throw error;
    }
  };
}

/** Newest first. */
export function listenToClientInvoices(clientId: string, onChange: (invoices: Invoice[]) => void): AppThunk<Stop> {
  return (_, getState) =>
    addFirestoreListener(
      uniqueListenerId('client_invoices'),
      query(visibleInvoices(getState()), where('client', '==', clientId)),
      (snapshot) => onChange(invoicesIn(snapshot).sort((a, b) => b.createdAt - a.createdAt)),
    );
}

/** Admins see all invoices, other members their own. */
function visibleInvoices(state: RootState) {
  const all = invoicesOf(getCompany(state).pin);
  return isAdmin(state) ? all : query(all, where('createdBy', '==', getActiveUser(state).id ?? ''));
}

const invoicesIn = ({ docs }: QuerySnapshot<Invoice>) =>
  docs.map((document) => readStoredInvoice(document.id, document.data()));

function loaded(pin: string, snapshot: QuerySnapshot<Invoice>) {
  const invoices = new Map(invoicesIn(snapshot).map((invoice) => [invoice.id, invoice]));
  return forCompany(pin, { type: ActionTypes.INVOICE_LOAD_SUCCESS, invoices });
}
