import { query, where } from 'firebase/firestore';
import { addFirestoreListener } from '@/services/listeners/firestoreListener';
import { ListenerIds, type Stop } from '@/services/listeners/listenersManager';
import { ActionTypes } from '@/store/actionTypes';
import { forCompany } from '@/store/companySwitch';
import type { AppThunk } from '@/store/dispatch';
import { getActiveUser, getCompany } from '@/store/selectors/getters';
import { requestsOf } from '../references';
import { byId } from './byId';

/** For admins: keeps the active company's requests that wait for a decision. */
export function listenToPendingRequests(): AppThunk<Stop> {
  return (dispatch, getState) => {
    const { pin } = getCompany(getState());
    if (!pin || !getActiveUser(getState()).id) return () => {};
    return addFirestoreListener(
      ListenerIds.PENDING_TIME_OFF_REQUESTS,
      query(requestsOf(pin), where('approvalStatus', '==', 'pending')),
      (snapshot) => {
        const requests = byId(snapshot);
        dispatch(forCompany(pin, { type: ActionTypes.TIME_OFF_PENDING_REQUESTS_LOADED, requests }));
      },
    );
  };
}
