import { useAlert } from '@/components/dialogs/alert';
import { alertCommonError } from '@/domain/platform/alerts';
import type { Role } from '@/domain/records/people';
import { t } from '@/i18n';
import type { AppThunk } from '@/store/dispatch';
import { useAppDispatch } from '@/store/hooks';
import { addRole, deleteRole } from '../operations/roles';

/** Both resolve to whether they were stored. A failure is shown, also when the sheet has closed by then. */
export function useRoleChanges() {
  const dispatch = useAppDispatch();
  const alert = useAlert();
  const run = async (operation: AppThunk<Promise<unknown>>, error: 'addError' | 'deleteError') => {
    await dispatch(operation);
    const failed = dispatch((_dispatch, getState) => getState().roles[error] !== null);
    if (failed) alertCommonError(alert, t);
    return !failed;
  };
  return {
    save: (role: Role) => run(addRole(role), 'addError'),
    remove: (roleId: string) => run(deleteRole(roleId), 'deleteError'),
  };
}
