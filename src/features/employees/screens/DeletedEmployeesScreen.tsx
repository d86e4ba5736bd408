import { useCallback, useState } from 'react';
import { useAlert } from '@/components/dialogs/alert';
import { useOverlappingWrites } from '@/components/dialogs/useWrite';
import type { Employee } from '@/domain/records/people';
import { formatHours } from '@/domain/utils/format';
import { t } from '@/i18n';
import { useAppDispatch, useAppSelector } from '@/store/hooks';
import { sortedDeletedEmployees } from '@/store/selectors';
import { EmployeeList } from '../list/EmployeeList';
import { activateEmployee, deleteEmployee } from '../operations/employees';
import { getUnpaidTime } from '../operations/unpaidTime';
import { useOpenHours } from './useOpenHours';

/** The laid-off members, to be hired again or deleted for good. */
export function DeletedEmployeesScreen() {
  const dispatch = useAppDispatch();
  const alert = useAlert();
  const write = useOverlappingWrites();
  const employees = useAppSelector(sortedDeletedEmployees);
  const openHours = useOpenHours();
  const [deletingId, setDeletingId] = useState<string>();

  const hire = useCallback(
    (employee: Employee) => write(() => dispatch(activateEmployee(employee))),
    [dispatch, write],
  );
  const whileMarked = useCallback(
    async <Result,>(id: string, run: () => Promise<Result>) => {
      setDeletingId(id);
      const outcome = await write(run, { failure: { toast: t('errors:delete_employee_error') } });
      setDeletingId((latest) => (latest === id ? undefined : latest));
      return outcome;
    },
    [write],
  );
  const askToDelete = useCallback(
    async ({ id }: Employee) => {
      const unpaid = await whileMarked(id, () => dispatch(getUnpaidTime(id)));
      if (!unpaid) return;
      const warning = unpaid.result > 0 && t('employee:delete_unpaid', { hours: formatHours(unpaid.result, t) });
      alert(t('employee:delete'), [t('employee:delete_message'), warning].filter(Boolean).join('\n\n'), [
        { text: t('common:cancel'), style: 'cancel' },
        {
          text: t('employee:delete'),
          style: 'destructive',
          onPress: () => void whileMarked(id, () => dispatch(deleteEmployee(id))),
        },
      ]);
    },
    [dispatch, alert, whileMarked],
  );

  return (
    <EmployeeList
      activating
      employees={employees}
      deletingEmployee={deletingId}
      onPress={openHours}
      onActivate={hire}
      onDelete={askToDelete}
    />
  );
}
