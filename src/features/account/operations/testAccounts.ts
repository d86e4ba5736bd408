import { type AuthCredential, GoogleAuthProvider, OAuthProvider } from 'firebase/auth';
import { getServerUrl } from '@/services/server/serverUrl';
import { settings } from '@/settings';

const LOOPBACK = /^(localhost|127\.[\d.]+|\[::1\])$/;

/** Whether people can sign in with Apple and Google: the embedded backend has test accounts only, for its own machine. */
export const hasProviders = (): boolean =>
  Boolean(settings.FIREBASE) || LOOPBACK.test(new URL(getServerUrl()).hostname);

export type Provider = 'apple' | 'google';

/** Somebody whom the embedded backend takes for a user of Apple or Google. */
export interface TestAccount {
  email: string;
  name: string;
}

/** Resolves to nothing when the person closes the dialog. */
type PickTestAccount = (provider: Provider) => Promise<TestAccount | null>;

let pickTestAccount: PickTestAccount | undefined;

/** The dialog that stands in for Apple's and Google's own without a Firebase project. */
export function setTestAccountPicker(pick: PickTestAccount): void {
  pickTestAccount = pick;
}

/** The embedded backend takes plain records for signed tokens. */
export async function askForTestAccount(provider: Provider): Promise<AuthCredential> {
  const account = await pickTestAccount?.(provider);
  if (!account) throw new Error('cancelled');
  const { email, name } = account;
  const idToken = JSON.stringify({ sub: `${provider}-${email}`, email, email_verified: true, name });
  return provider === 'google'
    ? GoogleAuthProvider.credential(idToken)
    : new OAuthProvider('apple.com').credential({ idToken });
}
