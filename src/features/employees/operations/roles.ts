import { ref, set } from 'firebase/database';
import { extractError } from '@/domain/utils/errors';
import type { Role } from '@/domain/records/people';
import { logFirebaseEvent } from '@/services/analytics/firebaseAnalytics';
import { database, readValue } from '@/services/firebase/database';
import { saveOnline } from '@/services/server/saveOnline';
import { ActionTypes } from '@/store/actionTypes';
import { forCompany } from '@/store/companySwitch';
import type { AppThunk } from '@/store/dispatch';
import { getCompany } from '@/store/selectors/getters';

export function loadRoles(): AppThunk<Promise<void>> {
  return async (dispatch, getState) => {
    const { pin } = getCompany(getState());
    dispatch({ type: ActionTypes.ROLES_REQUEST });
    try {
      const roles = await readValue<Record<string, Role>>(`Roles/${pin}`);
      dispatch(forCompany(pin, { type: ActionTypes.ROLES_REQUEST_SUCCESS, roles }));
    } catch (error) {
      dispatch(forCompany(pin, { type: ActionTypes.ROLES_REQUEST_FAILURE, error: extractError(error) }));
    }
  };
}

/** Adds a role, or renames the one with the same id. */
export function addRole(role: Role): AppThunk<Promise<void>> {
  return async (dispatch, getState) => {
    const { pin } = getCompany(getState());
    void logFirebaseEvent('addRole');
    dispatch({ type: ActionTypes.ROLES_ADD, role });
    try {
      await saveOnline(() => set(ref(database(), `Roles/${pin}/${role.id}`), role));
      dispatch(forCompany(pin, { type: ActionTypes.ROLES_ADD_SUCCESS, role }));
    } catch (error) {
      dispatch(forCompany(pin, { type: ActionTypes.ROLES_ADD_FAILURE, role, error: extractError(error) }));
      throw error;
    }
  };
}

/** Employees keep the id, which then means no role. */
export function deleteRole(roleId: string): AppThunk<Promise<void>> {
  return async (dispatch, getState) => {
    const { pin } = getCompany(getState());
    void logFirebaseEvent('deleteRole');
    dispatch({ type: ActionTypes.ROLES_DELETE, roleId });
    try {
      await saveOnline(() => set(ref(database(), `Roles/${pin}/${roleId}`), null));
      dispatch(forCompany(pin, { type: ActionTypes.ROLES_DELETE_SUCCESS, roleId }));
    } catch (error) {
      dispatch(forCompany(pin, { type: ActionTypes.ROLES_DELETE_FAILURE, roleId, error: extractError(error) }));
      throw error;
    }
  };
}
