import { extractError } from '@/domain/utils/errors';
import { updateCompanyOwner } from '@/domain/company/people';
import type { Employee } from '@/domain/records/people';
import { deepEqual } from '@/domain/utils/collections';
import { withoutUndefined } from '@/domain/utils/mergeChanges';
import { readCompany } from '@/features/account';
import { logFirebaseEvent } from '@/services/analytics/firebaseAnalytics';
import { readValue } from '@/services/firebase/database';
import type { Turn } from '@/services/server/inTurn';
import { saveCommand } from '@/services/server/saveCommand';
import { saveForm } from '@/services/server/saveForm';
import { savePlaces } from '@/services/server/savePlaces';
import { ActionTypes } from '@/store/actionTypes';
import { forCompany } from '@/store/companySwitch';
import type { AppThunk } from '@/store/dispatch';
import type { RootState } from '@/store/rootReducer';
import { hasWagesAccess, isAdmin, isOwner } from '@/store/selectors/company';
import { getCompany, getEmployees } from '@/store/selectors/getters';
import { employeeChanges } from './employeeChanges';

/** Saves what was changed of a member since the form was `opened` with them. */
export function editEmployee(edited: Employee, opened: Employee, opening: object = opened): AppThunk<Promise<void>> {
  return async (dispatch, getState) => {
    const state = getState();
    const { pin } = getCompany(state);
    const { id } = edited;
    const rights = { isOwner: isOwner(state), isAdmin: isAdmin(state), seesWages: hasWagesAccess(state) };
    const path = memberPath(pin, id);
    const work = async (start: Employee, turn: Turn) => {
      const stored = await readValue<Employee>(path);
      if (!stored?.id) throw new Error('employee-not-found');
      const changes = employeeChanges(start, edited, rights);
      if (turn.arrived !== undefined) return changes;
      const { wage, ...fields } = changes;
      const paths: Record<string, unknown> = {};
      // Members have no turn for what changes nothing.
      for (const [field, value] of Object.entries(fields)) {
        if (!deepEqual(value, stored[field as keyof Employee])) paths[`${path}/${field}`] = value;
      }
      if (wage !== undefined) paths[`Wages/${pin}/${id}`] = wage;
      if (fields.isAdmin !== undefined) {
        const company = await readCompany(pin);
        paths[`Companies/${pin}/adminIds`] = (company && updateCompanyOwner(company, edited).adminIds) ?? null;
      }
      await turn.write(withoutUndefined(paths));
      return changes;
    };
    const changes = await saveForm(pin, id, { opened, edited, opening }, work, [path]);
    const saved = { ...latest(getState(), edited), ...changes };
    dispatch(forCompany(pin, { type: ActionTypes.UPDATE_EMPLOYEE, id, employee: saved }));
  };
}

/** The record stays for hiring back. The server takes the access away. */
export function layoffEmployee(employee: Employee): AppThunk<Promise<void>> {
  return (dispatch, getState) => {
    if (employee.pending) return dispatch(cancelInvite(employee));
    void logFirebaseEvent('layoffEmployee');
    const { pin } = getCompany(getState());
    const { id } = employee;
    const save = () =>
      saveMember(pin, id, (stored) => (stored && !stored.deleted ? { [`${memberPath(pin, id)}/deleted`]: true } : {}));
    return dispatch(remove(employee, save));
  };
}

/** Nobody can join with the PIN of this pending member any more. */
export function cancelInvite(employee: Employee): AppThunk<Promise<void>> {
  return (dispatch, getState) => {
    void logFirebaseEvent('cancelInvite');
    const path = memberPath(getCompany(getState()).pin, employee.id);
    const places = { [path]: null, [`PendingEmployees/${employee.id}`]: null };
    return dispatch(remove(employee, () => savePlaces(places).then(() => null)));
  };
}

/** Hires a laid-off member back. */
export function activateEmployee(employee: Employee): AppThunk<Promise<void>> {
  return async (dispatch, getState) => {
    void logFirebaseEvent('activateEmployee');
    const { pin } = getCompany(getState());
    const { id, pin: joinPin } = employee;
    const path = memberPath(pin, id);
    const saved = await saveMember(pin, id, (stored) => {
      // Another admin may have deleted them meanwhile.
      if (!stored) throw new Error('employee-not-found');
      return { [`${path}/deleted`]: null, ...(joinPin && { [`PendingEmployees/${joinPin}`]: { pin, id } }) };
    });
    if (!saved) return;
    const hired = withState(latest(getState(), employee), saved);
    dispatch(forCompany(pin, { type: ActionTypes.UPDATE_EMPLOYEE, id, employee: hired }));
  };
}

/** For good. The listener drops the member. */
export function deleteEmployee(userId: string): AppThunk<Promise<void>> {
  return async (_dispatch, getState) => {
    void logFirebaseEvent('deleteEmployee');
    const { pin } = getCompany(getState());
    await saveMember(pin, userId, (stored) => {
      // Another admin may have hired them back meanwhile.
      if (stored && !stored.deleted) throw new Error('not-laid-off');
      return stored ? { [memberPath(pin, userId)]: null } : {};
    });
  };
}

/** Gives the member as they are stored then: after a lost answer others may have changed them since. */
function saveMember(
  pin: string,
  id: string,
  plan: (stored: Employee | null) => Record<string, unknown>,
): Promise<Employee | null> {
  const path = memberPath(pin, id);
  const work = async (turn: Turn) => {
    if (turn.arrived === undefined) await turn.write(plan(await readValue<Employee>(path)));
    return readValue<Employee>(path);
  };
  return saveCommand(pin, id, [path], work);
}

function remove(employee: Employee, save: () => Promise<Employee | null>): AppThunk<Promise<void>> {
  return async (dispatch, getState) => {
    const { pin } = getCompany(getState());
    dispatch({ type: ActionTypes.EMPLOYEE_DELETE_REQUEST, employee });
    try {
      const saved = await save();
      const removed = employee.pending ? employee : withState(latest(getState(), employee), saved);
      dispatch(forCompany(pin, { type: ActionTypes.EMPLOYEE_DELETE_REQUEST_SUCCESS, employee: removed }));
    } catch (error) {
      const failure = { type: ActionTypes.EMPLOYEE_DELETE_REQUEST_FAILURE, employee, error: extractError(error) };
      dispatch(forCompany(pin, failure));
      throw error;
    }
  };
}

/** The record that a screen took may be older than what others have changed since. */
const latest = (state: RootState, employee: Employee): Employee => getEmployees(state)[employee.id] ?? employee;

/** The wage stands elsewhere, so the stored record cannot simply take the place of the known one. */
const withState = (known: Employee, stored: Employee | null): Employee =>
  withoutUndefined({ ...known, deleted: stored?.deleted });

const memberPath = (pin: string, id: string) => `CompaniesUsers/${pin}/${id}`;
