import { increment } from 'firebase/database';
import { extractError } from '@/domain/utils/errors';
import type { Role } from '@/domain/records/people';
import { logFirebaseEvent } from '@/services/analytics/firebaseAnalytics';
import { readValue } from '@/services/firebase/database';
import type { Turn } from '@/services/server/inTurn';
import { saveForm } from '@/services/server/saveForm';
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
      const saved = await saveRole(pin, role, opened);
      dispatch(forCompany(pin, { type: ActionTypes.ROLES_ADD_SUCCESS, role: saved }));
    } catch (error) {
      dispatch(forCompany(pin, { type: ActionTypes.ROLES_ADD_FAILURE, role, error: extractError(error) }));
      throw error;
    }
  };
}

async function saveRole(pin: string, role: Role, opened: Role | null): Promise<Role> {
  const path = `Roles/${pin}/${role.id}`;
  const work = async (start: Role | null, turn: Turn): Promise<Role> => {
    const stored = await readValue<Role>(path);
    if (!stored && (start || turn.arrived !== undefined)) throw new Error('role-not-found');
    if (stored && (turn.arrived !== undefined || start?.title === role.title)) return stored;
    await turn.write({ [path]: role });
    return role;
  };
  return saveForm(pin, 'company', { opened, edited: role, opening: opened ?? path }, work, [path]);
}

/** Employees keep the id, which then means no role. */
export function deleteRole(roleId: string): AppThunk<Promise<void>> {
  return async (dispatch, getState) => {
    const { pin } = getCompany(getState());
    void logFirebaseEvent('deleteRole');
    dispatch({ type: ActionTypes.ROLES_DELETE, roleId });
    try {
      // Whoever renames it meanwhile has to read it again.
      await savePlaces({ [`Roles/${pin}/${roleId}`]: null, [`Turns/${pin}/company/count`]: increment(1) });
      dispatch(forCompany(pin, { type: ActionTypes.ROLES_DELETE_SUCCESS, roleId }));
    } catch (error) {
      dispatch(forCompany(pin, { type: ActionTypes.ROLES_DELETE_FAILURE, roleId, error: extractError(error) }));
      throw error;
    }
  };
}
