import { extractError } from '@/domain/utils/errors';
import type { Role } from '@/domain/records/people';
import { startOfEdit } from '@/domain/utils/mergeChanges';
import { logFirebaseEvent } from '@/services/analytics/firebaseAnalytics';
import { readValue } from '@/services/firebase/database';
import { recallTries } from '@/services/server/recallTries';
import { savePlaces } from '@/services/server/savePlaces';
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

/** Adds a role, or renames the one that was `opened`, unless somebody has deleted it. */
export function addRole(role: Role, opened: Role | null = null): AppThunk<Promise<void>> {
  return async (dispatch, getState) => {
    const { pin } = getCompany(getState());
    void logFirebaseEvent('addRole');
    dispatch({ type: ActionTypes.ROLES_ADD, role });
    try {
      const saved = await saveRole(`Roles/${pin}/${role.id}`, role, opened);
      dispatch(forCompany(pin, { type: ActionTypes.ROLES_ADD_SUCCESS, role: saved }));
    } catch (error) {
      dispatch(forCompany(pin, { type: ActionTypes.ROLES_ADD_FAILURE, role, error: extractError(error) }));
      throw error;
    }
  };
}

async function saveRole(path: string, role: Role, opened: Role | null): Promise<Role> {
  const edited = { ...role };
  const saved = await recallTries(opened ?? path, edited, (tries) => {
    const sent = tries.map((earlier) => earlier.edited);
    const merge = (stored: Role | null) => {
      if (!stored) return opened ? null : edited;
      const start = startOfEdit(stored, opened, sent, role, {});
      return start.title === edited.title ? stored : edited;
    };
    return savePlaces({ [path]: merge });
  });
  if (!saved[path]) throw new Error('role-not-found');
  return saved[path] as Role;
}

/** Employees keep the id, which then means no role. */
export function deleteRole(roleId: string): AppThunk<Promise<void>> {
  return async (dispatch, getState) => {
    const { pin } = getCompany(getState());
    void logFirebaseEvent('deleteRole');
    dispatch({ type: ActionTypes.ROLES_DELETE, roleId });
    try {
      await savePlaces({ [`Roles/${pin}/${roleId}`]: null });
      dispatch(forCompany(pin, { type: ActionTypes.ROLES_DELETE_SUCCESS, roleId }));
    } catch (error) {
      dispatch(forCompany(pin, { type: ActionTypes.ROLES_DELETE_FAILURE, roleId, error: extractError(error) }));
      throw error;
    }
  };
}
