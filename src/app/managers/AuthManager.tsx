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
    // Unlike a change of the sign-in, a new token also tells of a verified address.
    return onIdTokenChanged(authentication(), report);
  }, [dispatch]);
  return null;
};
