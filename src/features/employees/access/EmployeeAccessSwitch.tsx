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
  const { write } = useWrite();
  const { employeeAccess } = useAppSelector(getCompany);
  const isOn = employeeAccess?.[area] === 'edit';

  const toggle = () => {
    const access = { [area]: isOn ? 'none' : 'edit' };
    return write(() => dispatch(updateCompany({ employeeAccess: (now) => ({ ...now.employeeAccess, ...access }) })));
  };
  return <SettingsSwitchItem {...row} active={isOn} onPress={toggle} />;
}
