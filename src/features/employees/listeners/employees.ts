import { extractError } from '@/domain/utils/errors';
import { deliverRecords } from '@/features/account';
import type { Stop } from '@/services/listeners/listenersManager';
import { addRealtimeListener } from '@/services/listeners/realtimeListener';
import { ActionTypes } from '@/store/actionTypes';
import { forCompany } from '@/store/companySwitch';
import type { AppThunk } from '@/store/dispatch';
import { getCompany } from '@/store/selectors/getters';
import { membersOf } from '../references';

/** Keeps the active company's members as they are stored, with the wages that the user may see. */
export function listenEmployees(): AppThunk<Stop> {
  return (dispatch, getState) => {
    const { pin } = getCompany(getState());
    dispatch({ type: ActionTypes.EMPLOYEE_REQUEST });
    return addRealtimeListener(
      'employees',
      membersOf(pin),
      (snapshot) => dispatch(deliverRecords(pin, { employees: snapshot.val() ?? {} })),
      (error) => dispatch(forCompany(pin, { type: ActionTypes.EMPLOYEE_REQUEST_FAILURE, error: extractError(error) })),
    );
  };
}
