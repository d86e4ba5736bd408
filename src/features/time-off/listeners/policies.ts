import { addKeptListener } from '@/services/listeners/firestoreListener';
import { type Stop, uniqueListenerId } from '@/services/listeners/listenersManager';
import { ActionTypes } from '@/store/actionTypes';
import { forCompany } from '@/store/companySwitch';
import type { AppThunk } from '@/store/dispatch';
import { getCompany } from '@/store/selectors/getters';
import { policiesOf } from '../references';
import { byId } from './byId';

/** Follows the active company's policies, deleted ones included: requests still name them. */
export function listenToTimeOffPolicies(): AppThunk<Stop> {
  return (dispatch, getState) => {
    const { pin } = getCompany(getState());
    if (!pin) return () => {};
    return addKeptListener(uniqueListenerId('time_off_policies'), policiesOf(pin), (snapshot) =>
      dispatch(forCompany(pin, { type: ActionTypes.TIME_OFF_POLICIES_LOADED, policies: byId(snapshot) })),
    );
  };
}
