import { reauthenticateWithCredential, signInWithCredential } from 'firebase/auth';
import { extractError } from '@/domain/utils/errors';
import { AmplitudeEvents, trackAmplitude } from '@/services/analytics/amplitude';
import { logFirebaseEvent } from '@/services/analytics/firebaseAnalytics';
import { authentication } from '@/services/firebase/auth';
import { settings } from '@/settings';
import { ActionTypes } from '@/store/actionTypes';
import type { AppThunk } from '@/store/dispatch';
import { askForTestAccount, type Provider } from './testAccounts';

/**
 * Fetched before the press that needs it: browsers open a provider's window only right after one. The embedded backend
 * has test accounts instead.
 */
const providers = settings.FIREBASE && import('./identityProviders');

export const signInWithApple = () => signInWith('apple', 'Apple', 'signin_apple');
export const signInWithGoogle = () => signInWith('google', 'Google', 'signin_google');

/** Makes the sign-in recent for somebody whose account has no password. Fails when they do not confirm. */
export function confirmWithProvider(provider: Provider): AppThunk<Promise<void>> {
  return async () => {
    const { currentUser } = authentication();
    if (!currentUser) throw new Error('missing-user');
    if (providers) await (await providers).confirmUser(currentUser, provider);
    else await reauthenticateWithCredential(currentUser, await askForTestAccount(provider));
  };
}

/** Also fails when the person closes the provider's dialog. */
function signInWith(provider: Provider, value: string, event: string): AppThunk<Promise<void>> {
  return async (dispatch) => {
    dispatch({ type: ActionTypes.SOCIAL_SIGN_IN_LOADING, provider });
    try {
      if (providers) await (await providers).signIn(provider);
      else await signInWithCredential(authentication(), await askForTestAccount(provider));
    } catch (error) {
      dispatch({ type: ActionTypes.SOCIAL_SIGN_IN_ERROR, provider, error: extractError(error) });
      throw error;
    }
    dispatch({ type: ActionTypes.SOCIAL_SIGN_IN_SUCCESS, provider });
    void trackAmplitude(AmplitudeEvents.onb_sign_in, { value });
    void logFirebaseEvent(event);
  };
}
