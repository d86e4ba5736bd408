/*
 * Shows one area's access as a switch and saves each press at once. Until the answer comes, the
 * latest press overrides the value from the store; afterwards the store counts again, so a failed
 * save moves the switch back by itself.
 */
import { useState } from 'react';
import { useOverlappingWrites } from '@/components/dialogs/useWrite';
import { SettingsSwitchItem } from '@/components/settings/SettingsSwitchItem';
import { updateCompany } from '@/features/account';
import { holdingPage } from '@/services/device/holdPage';
import { useAppDispatch, useAppSelector } from '@/store/hooks';
import { getCompany } from '@/store/selectors';

interface EmployeeAccessSwitchProps {
  area: 'clients' | 'invoices';
  title: string;
  lastItem?: boolean;
}

interface Press {
  access: 'edit' | 'none';
}

/** Opens an area to all employees, or closes it; saves at once. */
export function EmployeeAccessSwitch({ area, ...row }: EmployeeAccessSwitchProps) {
  const dispatch = useAppDispatch();
  const write = useOverlappingWrites();
  const { employeeAccess } = useAppSelector(getCompany);
  // The switch moves before the answer, and may be pressed again by then.
  const [latest, setLatest] = useState<Press>();
  // Anything but edit counts as closed, including an area that has no entry yet.
  const isOn = (latest?.access ?? employeeAccess?.[area]) === 'edit';

  const toggle = async () => {
    const press: Press = { access: isOn ? 'none' : 'edit' };
    setLatest(press);
    // The function merges into the access it is handed, so the other areas keep their values.
    const edit = updateCompany({ employeeAccess: (now) => ({ ...now.employeeAccess, [area]: press.access }) });
    await write(holdingPage(() => dispatch(edit)));
    // Compares the press object itself, not its value. An earlier save that ends late finds a
    // newer press here and leaves it alone.
    setLatest((shown) => (shown === press ? undefined : shown));
  };
  return <SettingsSwitchItem {...row} active={isOn} onPress={toggle} />;
}
