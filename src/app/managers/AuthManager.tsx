import { onIdTokenChanged } from 'firebase/auth';
import { useEffect } from 'react';
import { setAmplitudeAttributes, setUserCrashReportAttributes } from '@/services/analytics/identity';
import { authentication } from '@/services/firebase/auth';
import { useAppDispatch } from '@/store/hooks';
import { createSignInReports } from './signInReports';

/** Brings the sign-in into the state. Draws nothing. */
export const AuthManager = () => {
  const dispatch = useAppDispatch();
  useEffect(() => {
    const report = createSignInReports(dispatch, (user) => {
      void setAmplitudeAttributes(user.id);
      void setUserCrashReportAttributes(user);
    });
    // Unlike a change of the sign-in, a new token also tells of a verified address. The database hears of it after this and must
    // know it first: what it is asked for before, it refuses.
    return onIdTokenChanged(authentication(), (user) => void Promise.resolve().then(() => report(user)));
  }, [dispatch]);
  return null;
};
