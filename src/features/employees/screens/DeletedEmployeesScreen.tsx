import { useCallback, useState } from 'react';
import { useOverlappingWrites } from '@/components/dialogs/useWrite';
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
  const write = useOverlappingWrites();
  const employees = useAppSelector(sortedDeletedEmployees);
  const openHours = useOpenHours();
  const [deletingId, setDeletingId] = useState<string>();

  const hire = useCallback(
    (employee: Employee) => write(() => dispatch(activateEmployee(employee))),
    [dispatch, write],
  );
  const remove = useCallback(
    async ({ id }: Employee) => {
      setDeletingId(id);
      await write(() => dispatch(deleteEmployee(id)), { failure: { toast: t('errors:delete_employee_error') } });
      setDeletingId((latest) => (latest === id ? undefined : latest));
    },
    [dispatch, write],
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
