import { useEffect } from 'react';
import { AppState } from 'react-native';
import { HOUR_MS } from '@/domain/dates/dates';
import { useAppSelector } from '@/store/hooks';
import { getCompany, hasWagesAccess } from '@/store/selectors';
import { endPayDayReminder, planPayDayReminder } from './payDayReminder';

/** Keeps the reminder planned for an admin who can open pay day. */
export function PayDayManager() {
  const { pin, payPeriod, cutOffs } = useAppSelector(getCompany);
  const hasPayDay = useAppSelector(hasWagesAccess);
  useEffect(() => {
    if (!pin) return undefined;
    if (!hasPayDay) return void endPayDayReminder();
    let plannedAt = 0;
    const plan = () => {
      plannedAt = Date.now();
      void planPayDayReminder({ pin, payPeriod, cutOffs });
    };
    plan();
    const changes = AppState.addEventListener('change', (state) => {
      if (state === 'active' && Date.now() - plannedAt > HOUR_MS) plan();
    });
    return () => changes.remove();
  }, [hasPayDay, pin, payPeriod, cutOffs]);
  return null;
}
