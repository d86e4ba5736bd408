import { GoogleSignin } from '@react-native-google-signin/google-signin';
import { AppleAuthenticationScope, signInAsync } from 'expo-apple-authentication';
import { CryptoDigestAlgorithm, digestStringAsync } from 'expo-crypto';
import {
  type AuthCredential,
  GoogleAuthProvider,
  OAuthProvider,
  reauthenticateWithCredential,
  signInWithCredential,
  type User,
} from 'firebase/auth';
import { generateUid } from '@/domain/utils/ids';
import { authentication } from '@/services/firebase/auth';
import { settings } from '@/settings';
import type { Provider } from './testAccounts';

let isGoogleConfigured = false;

export async function signIn(provider: Provider): Promise<void> {
  await signInWithCredential(authentication(), await askForCredential(provider));
}

export async function confirmUser(user: User, provider: Provider): Promise<void> {
  await reauthenticateWithCredential(user, await askForCredential(provider));
}

function askForCredential(provider: Provider): Promise<AuthCredential> {
  return provider === 'apple' ? askApple() : askGoogle();
}

async function askApple(): Promise<AuthCredential> {
  // The token names the nonce's hash, which ties it to this request.
  const rawNonce = generateUid();
  const { identityToken: idToken } = await signInAsync({
    requestedScopes: [AppleAuthenticationScope.EMAIL, AppleAuthenticationScope.FULL_NAME],
    nonce: await digestStringAsync(CryptoDigestAlgorithm.SHA256, rawNonce),
  });
  if (!idToken) throw new Error('missing_token');
  return new OAuthProvider('apple.com').credential({ idToken, rawNonce });
}

async function askGoogle(): Promise<AuthCredential> {
  await GoogleSignin.hasPlayServices({ showPlayServicesUpdateDialog: true });
  if (!isGoogleConfigured) {
    GoogleSignin.configure({ webClientId: settings.WEB_CLIENT_ID, iosClientId: settings.IOS_CLIENT_ID || undefined });
  }
  isGoogleConfigured = true;
  // Else the next person on a shared phone gets the last one's account, without being asked.
  await GoogleSignin.signOut().catch(() => {});
  const { data } = await GoogleSignin.signIn();
  if (!data) throw new Error('cancelled');
  return GoogleAuthProvider.credential(data.idToken);
}
