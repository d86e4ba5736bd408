import { addKeptListener } from '@/services/listeners/firestoreListener';
import { ListenerIds, type Stop } from '@/services/listeners/listenersManager';
import { ActionTypes } from '@/store/actionTypes';
import { forCompany } from '@/store/companySwitch';
import type { AppThunk } from '@/store/dispatch';
import { getCompany } from '@/store/selectors/getters';
import { clientsOf } from '../references';

/** Keeps the active company's clients, deleted ones included: jobs and invoices still name them. */
export function listenClients(): AppThunk<Stop> {
  return (dispatch, getState) => {
    const { pin } = getCompany(getState());
    if (!pin) return () => {};
    return addKeptListener(ListenerIds.CLIENTS, clientsOf(pin), ({ docs }) => {
      const clients = Object.fromEntries(docs.map((document) => [document.id, document.data()]));
      dispatch(forCompany(pin, { type: ActionTypes.CLIENTS_LOADED, clients }));
    });
  };
}
