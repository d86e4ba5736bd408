import { doc } from 'firebase/firestore';
import type { TimeOffBalance } from '@/domain/records/timeOff';
import { addDocumentListener, addFirestoreListener } from '@/services/listeners/firestoreListener';
import { type Stop, uniqueListenerId } from '@/services/listeners/listenersManager';
import { ActionTypes } from '@/store/actionTypes';
import { forCompany } from '@/store/companySwitch';
import type { AppThunk } from '@/store/dispatch';
import { isAdmin } from '@/store/selectors/company';
import { getActiveUser, getCompany } from '@/store/selectors/getters';
import { balancesOf } from '../references';
import { byId } from './byId';

/** Follows the balances that the user may see: everybody's for admins, else the own one. */
export function listenToTimeOffBalances(): AppThunk<Stop> {
  return (dispatch, getState) => {
    const { pin } = getCompany(getState());
    const { id: userId } = getActiveUser(getState());
    if (!pin || !userId) return () => {};
    const id = uniqueListenerId('time_off_balances');
    const deliver = (balances: [string, TimeOffBalance][]) =>
      dispatch(forCompany(pin, { type: ActionTypes.TIME_OFF_BALANCES_LOADED, balances }));

    if (isAdmin(getState())) {
      return addFirestoreListener(id, balancesOf(pin), (snapshot) => deliver(byId(snapshot)));
    }
    return addDocumentListener(id, doc(balancesOf(pin), userId), (snapshot) => {
      const balance = snapshot.data();
      deliver(balance ? [[userId, balance]] : []);
    });
  };
}
