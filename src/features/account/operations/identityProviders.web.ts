import {
  browserPopupRedirectResolver,
  GoogleAuthProvider,
  OAuthProvider,
  reauthenticateWithPopup,
  signInWithPopup,
  type User,
} from 'firebase/auth';
import { translator } from '@/i18n';
import { authentication } from '@/services/firebase/auth';
import type { Provider } from './testAccounts';

// Browsers open a window only right after a press: nothing may be waited for before.

export async function signIn(provider: Provider): Promise<void> {
  await signInWithPopup(authentication(), dialogOf(provider), browserPopupRedirectResolver);
}

export async function confirmUser(user: User, provider: Provider): Promise<void> {
  await reauthenticateWithPopup(user, dialogOf(provider), browserPopupRedirectResolver);
}

function dialogOf(provider: Provider) {
  if (provider === 'google') return new GoogleAuthProvider().setCustomParameters({ hl: translator.language });
  const apple = new OAuthProvider('apple.com');
  apple.addScope('email');
  apple.addScope('name');
  return apple.setCustomParameters({ locale: translator.language });
}
