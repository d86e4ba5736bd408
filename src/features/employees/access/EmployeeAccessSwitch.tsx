import { useWrite } from '@/components/dialogs/useWrite';
import { SettingsSwitchItem } from '@/components/settings/SettingsSwitchItem';
import { updateCompany } from '@/features/account';
import { useAppDispatch, useAppSelector } from '@/store/hooks';
import { getCompany } from '@/store/selectors';

interface EmployeeAccessSwitchProps {
  area: 'clients' | 'invoices';
  title: string;
  lastItem?: boolean;
}

/** Opens an area to all employees, or closes it; saves at once. */
export function EmployeeAccessSwitch({ area, ...row }: EmployeeAccessSwitchProps) {
  const dispatch = useAppDispatch();
  const { running, write } = useWrite<'edit' | 'none'>();
  const { employeeAccess } = useAppSelector(getCompany);
  // The switch moves before the answer.
  const isOn = (running ?? employeeAccess?.[area]) === 'edit';

  const toggle = () => {
    const access = isOn ? 'none' : 'edit';
    const edit = updateCompany({ employeeAccess: (now) => ({ ...now.employeeAccess, [area]: access }) });
    return write(() => dispatch(edit), { button: access });
  };
  return <SettingsSwitchItem {...row} active={isOn} onPress={toggle} />;
}
