import { useRef, useState } from 'react';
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

type Access = 'edit' | 'none';

/** Opens an area to all employees, or closes it; saves at once. */
export function EmployeeAccessSwitch({ area, ...row }: EmployeeAccessSwitchProps) {
  const dispatch = useAppDispatch();
  const { write } = useWrite();
  const { employeeAccess } = useAppSelector(getCompany);
  // The switch moves before the answer, and may be pressed again by then.
  const [shown, setShown] = useState<Access>();
  const wanted = useRef<Access>(undefined);
  const isOn = (shown ?? employeeAccess?.[area]) === 'edit';

  const save = async () => {
    try {
      let saved: Access | undefined;
      while (saved !== wanted.current) {
        const access = wanted.current;
        await dispatch(updateCompany({ employeeAccess: (now) => ({ ...now.employeeAccess, [area]: access }) }));
        saved = access;
      }
    } finally {
      setShown(undefined);
    }
  };
  const toggle = () => {
    wanted.current = isOn ? 'none' : 'edit';
    setShown(wanted.current);
    return write(save);
  };
  return <SettingsSwitchItem {...row} active={isOn} onPress={toggle} />;
}
