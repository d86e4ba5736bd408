import { checkForIsOwner } from '@/domain/company/people';
import type { Employee } from '@/domain/records/people';
import { saveSettings } from '@/features/account';
import type { AppThunk } from '@/store/dispatch';
import { hasWagesAccess, isAdmin } from '@/store/selectors/company';
import { getCompany } from '@/store/selectors/getters';
import { employeeChanges } from './employeeChanges';
import { editEmployee } from './employees';

/** Like `editEmployee`, also for the owner, whose profile lies in the company's record. */
export function editProfile(edited: Employee, opened: Employee, opening: object = opened): AppThunk<Promise<void>> {
  return (dispatch, getState) => {
    const state = getState();
    if (!checkForIsOwner(getCompany(state), edited.id)) return dispatch(editEmployee(edited, opened, opening));
    const rights = { isOwner: false, isAdmin: isAdmin(state), seesWages: hasWagesAccess(state) };
    const changes = (start: Employee) => {
      const { name, wage, color, roleId, regularWorkDay: hours } = employeeChanges(start, edited, rights);
      return { displayName: name, ownerWage: wage, color, roleId, regularWorkDay: hours === 0 ? null : hours };
    };
    return dispatch(saveSettings({ opened, edited, opening, changes }));
  };
}
