import { useNavigation } from '@react-navigation/native';
import { useAlert } from '@/components/dialogs/alert';
import { useOverlappingWrites, useWrite } from '@/components/dialogs/useWrite';
import type { Employee } from '@/domain/records/people';
import { formatHours } from '@/domain/utils/format';
import { t } from '@/i18n';
import { useAppDispatch, useAppSelector } from '@/store/hooks';
import { sortedDeletedEmployees } from '@/store/selectors';
import { EmployeeList } from '../list/EmployeeList';
import { activateEmployee, deleteEmployee } from '../operations/employees';
import { getOwed, hasWorked } from '../operations/owed';
import { useOpenHours } from './useOpenHours';

/** The laid-off members, to be hired again or deleted for good. */
export function DeletedEmployeesScreen() {
  const dispatch = useAppDispatch();
  const alert = useAlert();
  const navigation = useNavigation();
  const write = useOverlappingWrites();
  const deletion = useWrite<Employee['id']>();
  const employees = useAppSelector(sortedDeletedEmployees);
  const openHours = useOpenHours();

  const hire = (employee: Employee) => write(() => dispatch(activateEmployee(employee)));
  const askToDelete = async ({ id }: Employee) => {
    // What cannot be read, the question comes without.
    const read = () =>
      Promise.all([dispatch(getOwed(id)).catch(() => undefined), dispatch(hasWorked(id)).catch(() => false)]);
    const found = await deletion.write(read, { button: id });
    if (!found || !navigation.isFocused()) return;
    const [{ duration = 0, hasHolidayPay } = {}, worked] = found.result;
    const warnings = [
      worked && t('employee:delete_worked'),
      duration > 0 && t('employee:delete_unpaid', { hours: formatHours(duration, t) }),
      hasHolidayPay && t('employee:delete_unpaid_holidays'),
    ];
    const failure = { toast: t('errors:delete_employee_error') };
    const remove = () => deletion.write(() => dispatch(deleteEmployee(id)), { button: id, failure });
    alert(t('employee:delete'), [t('employee:delete_message'), ...warnings].filter(Boolean).join('\n\n'), [
      { text: t('common:cancel'), style: 'cancel' },
      { text: t('employee:delete'), style: 'destructive', onPress: () => void remove() },
    ]);
  };

  return (
    <EmployeeList
      activating
      employees={employees}
      deletingEmployee={deletion.running}
      onPress={openHours}
      onActivate={hire}
      onDelete={askToDelete}
    />
  );
}
