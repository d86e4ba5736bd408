/*
 * Keeps the members of the company by id, with the state of loading them and of laying one off. A
 * member who had joined stays in `data` with the changed record, while one still pending is
 * removed. The `pending` flag also decides which of the two error fields a failure fills. Both a
 * change of company and a sign-out empty the slice.
 */
import { withoutKey } from '@/domain/recordedDates/idLists';
import type { Employee } from '@/domain/records/people';
import type { AppAction } from '../actions';
import { ActionTypes } from '../actionTypes';
import { keepRecords } from '../keepIdentity';
import { storeFields } from '../persistence/transforms';

export interface EmployeesState {
  isLoading: boolean;
  /** Every member by id: joined, pending and laid off. The owner need not be among them. */
  data: Record<string, Employee>;
  deleteLoading: boolean;
  /** A member could not be laid off. */
  deleteError: string | null;
  /** The invitation of a pending member could not be taken back. */
  cancelInviteError: string | null;
}

export const initialState: EmployeesState = {
  isLoading: false,
  data: {},
  deleteLoading: false,
  deleteError: null,
  cancelInviteError: null,
};

export const employeesTransform = storeFields(initialState, ['data']);

export function employees(state = initialState, action: AppAction): EmployeesState {
  switch (action.type) {
    case ActionTypes.EMPLOYEE_REQUEST:
      return { ...state, isLoading: true };
    case ActionTypes.EMPLOYEE_REQUEST_SUCCESS:
      // The old records go in as well, so that a delivery that repeats them does not change
      // `data`.
      return { ...state, isLoading: false, data: keepRecords(state.data, action.employees) };
    case ActionTypes.EMPLOYEE_REQUEST_FAILURE:
      return { ...state, isLoading: false };
    case ActionTypes.UPDATE_EMPLOYEE:
      // The record is replaced whole, not merged, and is added if the id is new.
      return { ...state, data: { ...state.data, [action.id]: action.employee } };
    case ActionTypes.EMPLOYEE_DELETE_REQUEST:
      // Both errors go, because the next failure may belong to the other kind of member.
      return { ...state, deleteLoading: true, deleteError: null, cancelInviteError: null };
    case ActionTypes.EMPLOYEE_DELETE_REQUEST_SUCCESS: {
      const { employee } = action;
      const { id } = employee;
      // Somebody may have deleted them for good since.
      const isKept = !employee.pending && id in state.data;
      // A joined `joe` stays as `{ ...joe, deleted: true }`; a pending one goes. If the id has
      // already left `data`, it is not brought back.
      const data = isKept ? { ...state.data, [id]: employee } : withoutKey(state.data, id);
      return { ...state, deleteLoading: false, data };
    }
    case ActionTypes.EMPLOYEE_DELETE_REQUEST_FAILURE: {
      const { employee, error } = action;
      // One field gets the error and the other null, so the two are not set together.
      return {
        ...state,
        deleteLoading: false,
        deleteError: employee.pending ? null : error,
        cancelInviteError: employee.pending ? error : null,
      };
    }
    case ActionTypes.CHANGE_COMPANY:
    case ActionTypes.FIREBASE_AUTH_INACTIVE:
      return initialState;
    default:
      return state;
  }
}
