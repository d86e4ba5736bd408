import { withoutKey } from '@/domain/recordedDates/idLists';
import type { Role } from '@/domain/records/people';
import type { AppAction } from '../actions';
import { ActionTypes } from '../actionTypes';
import { keepRecords } from '../keepIdentity';
import { storeFields } from '../persistence/transforms';

export interface RolesState {
  /** The filter of the planner, the schedules and the job screens. */
  selectedRoleId: string | null;
  /** By id; null before the first load and when the company has none. */
  data: Record<string, Role> | null;
  fetchLoading: boolean;
  fetchError: string | null;
  /** The role added last. */
  addSuccess: Role | null;
  addLoading: boolean;
  addError: string | null;
  /** Ids of the role deleted last and of the one being deleted. */
  deleteSuccess: string | null;
  deleteLoading: string | null;
  deleteError: string | null;
}

export const initialState: RolesState = {
  selectedRoleId: null,
  data: null,
  fetchLoading: false,
  fetchError: null,
  addSuccess: null,
  addLoading: false,
  addError: null,
  deleteSuccess: null,
  deleteLoading: null,
  deleteError: null,
};

export const rolesTransform = storeFields(initialState, ['data']);

export function roles(state = initialState, action: AppAction): RolesState {
  switch (action.type) {
    case ActionTypes.SELECT_ROLE:
      return { ...state, selectedRoleId: action.roleId };
    case ActionTypes.DESELECT_ROLE:
      return { ...state, selectedRoleId: null };
    case ActionTypes.ROLES_REQUEST:
      return { ...state, fetchLoading: true, fetchError: null };
    case ActionTypes.ROLES_REQUEST_SUCCESS: {
      const data = action.roles && keepRecords(state.data ?? {}, action.roles);
      // Somebody else may have deleted the role: its filter would hide everybody.
      const selectedRoleId = state.selectedRoleId && data?.[state.selectedRoleId] ? state.selectedRoleId : null;
      return { ...state, fetchLoading: false, data, selectedRoleId };
    }
    case ActionTypes.ROLES_REQUEST_FAILURE:
      return { ...state, fetchLoading: false, fetchError: action.error };
    case ActionTypes.ROLES_ADD:
      return { ...state, addSuccess: null, addLoading: true, addError: null };
    case ActionTypes.ROLES_ADD_SUCCESS: {
      const { role } = action;
      return { ...state, data: { ...state.data, [role.id]: role }, addSuccess: role, addLoading: false };
    }
    case ActionTypes.ROLES_ADD_FAILURE:
      return { ...state, addLoading: false, addError: action.error };
    case ActionTypes.ROLES_DELETE:
      return { ...state, deleteSuccess: null, deleteLoading: action.roleId, deleteError: null };
    case ActionTypes.ROLES_DELETE_SUCCESS: {
      const { roleId } = action;
      return {
        ...state,
        data: state.data && withoutKey(state.data, roleId),
        deleteSuccess: roleId,
        deleteLoading: null,
        selectedRoleId: state.selectedRoleId === roleId ? null : state.selectedRoleId,
      };
    }
    case ActionTypes.ROLES_DELETE_FAILURE:
      return { ...state, deleteLoading: null, deleteError: action.error };
    case ActionTypes.CHANGE_COMPANY:
    case ActionTypes.FIREBASE_AUTH_INACTIVE:
      return initialState;
    default:
      return state;
  }
}
