import { signInWithEmailAndPassword, type UserCredential } from 'firebase/auth';
import { errorHasCode, firebaseErrorToMessage } from '@/domain/utils/errors';
import { t } from '@/i18n';
import { AmplitudeEvents, trackAmplitude } from '@/services/analytics/amplitude';
import { logFirebaseEvent } from '@/services/analytics/firebaseAnalytics';
import { authentication } from '@/services/firebase/auth';
import { ActionTypes } from '@/store/actionTypes';
import type { AppThunk } from '@/store/dispatch';
import { createAccount } from './passwords';

const CODE_EVENT_DELAY = 100;

/** The authentication state itself moves the app on. */
export function login(email: string, password: string): AppThunk<Promise<void>> {
  return async (dispatch) => {
    dispatch({ type: ActionTypes.LOGIN_REQUEST });
    try {
      const credential = await signInWithEmailAndPassword(authentication(), email, password);
      dispatch({ type: ActionTypes.LOGIN_REQUEST_SUCCESS, activeUser: signedInUser(credential, email) });
      logSignIn('Email Sign In');
    } catch (error) {
      dispatch({ type: ActionTypes.LOGIN_REQUEST_FAILURE, error: firebaseErrorToMessage(error, t) });
      throw error;
    }
  };
}

export function signUp(email: string, password: string): AppThunk<Promise<void>> {
  return async (dispatch) => {
    dispatch({ type: ActionTypes.SIGN_UP_REQUEST });
    try {
      const credential = await createAccount(email, password);
      dispatch({ type: ActionTypes.SIGN_UP_REQUEST_SUCCESS, activeUser: signedInUser(credential, email) });
      logSignIn('Email Sign Up');
    } catch (error) {
      dispatch({ type: ActionTypes.SIGN_UP_REQUEST_FAILURE, error: firebaseErrorToMessage(error, t) });
      if (errorHasCode(error)) {
        const event = String(error.code);
        setTimeout(() => dispatch({ type: ActionTypes.EMIT_EVENT, event }), CODE_EVENT_DELAY);
      }
      throw error;
    }
  };
}

function signedInUser({ user }: UserCredential, email: string) {
  return { id: user.uid, email, emailVerified: user.emailVerified };
}

function logSignIn(value: string): void {
  void trackAmplitude(AmplitudeEvents.onb_sign_in, { value });
  void logFirebaseEvent('signin_email');
}
