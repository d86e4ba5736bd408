import { connectAuthEmulator, initializeAuth, type Auth } from 'firebase/auth';
import { settings } from '@/settings';
import { firebaseApp, getEmbeddedServer } from './app';
import { persistence } from './persistence';

let auth: Auth | undefined;

/** Without a resolver for pop-ups, which loads a script from outside: whoever opens one passes it along. */
export function authentication(): Auth {
  if (auth) return auth;
  auth = initializeAuth(firebaseApp(), { persistence });
  if (!settings.FIREBASE) connectAuthEmulator(auth, getEmbeddedServer().origin, { disableWarnings: true });
  return auth;
}
