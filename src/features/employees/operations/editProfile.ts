import { checkForIsOwner } from '@/domain/company/people';
import type { Employee } from '@/domain/records/people';
import { withoutUndefined } from '@/domain/utils/mergeChanges';
import { updateCompany } from '@/features/account';
import { recallTries } from '@/services/server/recallTries';
import type { AppThunk } from '@/store/dispatch';
import { hasWagesAccess, isAdmin } from '@/store/selectors/company';
import { getCompany } from '@/store/selectors/getters';
import { employeeChanges } from './employeeChanges';
import { editEmployee } from './employees';

/** Like `editEmployee`, also for the owner, whose profile lies in the company's record. */
export function editProfile(edited: Employee, opened: Employee): AppThunk<Promise<void>> {
  return (dispatch, getState) => {
    const state = getState();
    const { pin } = getCompany(state);
    if (!checkForIsOwner(getCompany(state), edited.id)) return dispatch(editEmployee(edited, opened));
    const rights = { isOwner: false, isAdmin: isAdmin(state), seesWages: hasWagesAccess(state) };
    return recallTries(`Companies/${pin}/profile`, opened, edited, (sent) => {
      const { name, wage, color, roleId, regularWorkDay: hours } = employeeChanges([opened, ...sent], edited, rights);
      const changes = { displayName: name, ownerWage: wage, color, roleId, regularWorkDay: hours === 0 ? null : hours };
      return dispatch(updateCompany(withoutUndefined(changes)));
    });
  };
}
