import { doc, type DocumentSnapshot } from 'firebase/firestore';
import type { TimeOffBalance } from '@/domain/records/timeOff';
import { addDocumentListener, addKeptListener } from '@/services/listeners/firestoreListener';
import { type Stop, uniqueListenerId } from '@/services/listeners/listenersManager';
import { ActionTypes } from '@/store/actionTypes';
import { forCompany } from '@/store/companySwitch';
import type { AppThunk } from '@/store/dispatch';
import { isAdmin } from '@/store/selectors/company';
import { getActiveUser, getCompany } from '@/store/selectors/getters';
import { balancesOf } from '../references';
import { byId } from './byId';

/**
 * Follows the balances that the user may see: everybody's for admins, else the own one. Somebody without one has all their
 * leave left, so what the device remembers must not pass for the whole.
 */
export function listenToTimeOffBalances(): AppThunk<Stop> {
  return (dispatch, getState) => {
    const { pin } = getCompany(getState());
    const { id: userId } = getActiveUser(getState());
    if (!pin || !userId) return () => {};
    const id = uniqueListenerId('time_off_balances');
    const deliver = (balances: [string, TimeOffBalance][]) =>
      dispatch(forCompany(pin, { type: ActionTypes.TIME_OFF_BALANCES_LOADED, balances }));

    if (isAdmin(getState())) {
      return addKeptListener(id, balancesOf(pin), (snapshot) => deliver(byId(snapshot)));
    }
    const receive = (snapshot: DocumentSnapshot<TimeOffBalance, TimeOffBalance>) => {
      const balance = snapshot.data();
      if (balance) deliver([[userId, balance]]);
      else if (!snapshot.metadata.fromCache) deliver([]);
    };
    return addDocumentListener(id, doc(balancesOf(pin), userId), receive, undefined, { includeMetadataChanges: true });
  };
}
