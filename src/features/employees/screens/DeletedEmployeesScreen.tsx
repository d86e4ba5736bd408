import { useCallback, useState } from 'react';
import { useAlert } from '@/components/dialogs/alert';
import { useToast } from '@/components/feedback/toast';
import { alertCommonError } from '@/domain/platform/alerts';
import type { Employee } from '@/domain/records/people';
import { t } from '@/i18n';
import { useAppDispatch, useAppSelector } from '@/store/hooks';
import { sortedDeletedEmployees } from '@/store/selectors';
import { EmployeeList } from '../list/EmployeeList';
import { activateEmployee, deleteEmployee } from '../operations/employees';
import { useOpenHours } from './useOpenHours';

/** The laid-off members, to be hired again or deleted for good. */
export function DeletedEmployeesScreen() {
  const dispatch = useAppDispatch();
  const alert = useAlert();
  const toast = useToast();
  const employees = useAppSelector(sortedDeletedEmployees);
  const openHours = useOpenHours();
  const [deletingId, setDeletingId] = useState<string>();

  const hire = useCallback(
    async (employee: Employee) => {
      if (!(await dispatch(activateEmployee(employee)))) alertCommonError(alert, t);
    },
    [dispatch, alert],
  );
  const remove = useCallback(
    async ({ id }: Employee) => {
      setDeletingId(id);
      await dispatch(deleteEmployee(id)).catch(() => toast.show(t('errors:delete_employee_error')));
      setDeletingId(undefined);
    },
    [dispatch, toast],
  );

  return (
    <EmployeeList
      activating
      employees={employees}
      deletingEmployee={deletingId}
      onPress={openHours}
      onActivate={hire}
      onDelete={remove}
    />
  );
}
