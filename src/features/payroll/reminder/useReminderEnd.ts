import { useEffect } from 'react';
import { FirebaseAuthStates } from '@/domain/constants';
import { useAppSelector } from '@/store/hooks';
import { getFirebaseAuth } from '@/store/selectors';
import { endPayDayReminder } from './payDayReminder';

/**
 * Ends the reminder at sign-out, and once its company is left. Not a task of the planner, which may not have been opened
 * since the app started.
 */
export function useReminderEnd(): void {
  const isSignedOut = useAppSelector(getFirebaseAuth) === FirebaseAuthStates.INACTIVE;
  useEffect(() => {
    if (isSignedOut) void endPayDayReminder();
  }, [isSignedOut]);

  const companies = useAppSelector(({ usersCompanies: { loaded, error, data } }) => (loaded && !error ? data : null));
  useEffect(() => {
    if (companies) void endPayDayReminder(Object.keys(companies));
  }, [companies]);
}
