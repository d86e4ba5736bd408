import { useEffect } from 'react';
import { Platform } from 'react-native';
import { useAppSelector } from '@/store/hooks';
import { getActiveUser, getCompany } from '@/store/selectors/getters';
import { getClockInCache } from '../offline/clockInCache';
import { dropClockOutReminder } from './clockOutReminder';

/** Whoever was clocked out on another device needs no reminder on this one. The app has to run to hear of it. */
export function useReminderOfClock(): void {
  const pin = useAppSelector((state) => getCompany(state).pin);
  const userId = useAppSelector((state) => getActiveUser(state).id);
  useEffect(() => {
    // Browsers remind nobody.
    if (Platform.OS === 'web' || !pin || !userId) return undefined;
    return getClockInCache().listenToWorkDayTimer(pin, userId, (running) => {
      if (!running) void dropClockOutReminder(pin);
    });
  }, [pin, userId]);
}
