import { useAlert } from '@/components/dialogs/alert';
import { SettingsSwitchItem } from '@/components/settings/SettingsSwitchItem';
import { alertCommonError } from '@/domain/platform/alerts';
import { updateCompany } from '@/features/account';
import { t } from '@/i18n';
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
  const alert = useAlert();
  const { employeeAccess } = useAppSelector(getCompany);
  const isOn = employeeAccess?.[area] === 'edit';

  const toggle = async () => {
    const changed = { ...employeeAccess };
    changed[area] = isOn ? 'none' : 'edit';
    await dispatch(updateCompany({ employeeAccess: changed })).catch(() => alertCommonError(alert, t));
  };
  return <SettingsSwitchItem {...row} active={isOn} onPress={toggle} />;
}
