import { reload } from 'firebase/auth';
import { onReturn } from '@/services/device/onReturn';
import { authentication } from '@/services/firebase/auth';
import type { Stop } from '@/services/listeners/listenersManager';

/** The link in the mail often opens in another browser. The reloaded user reaches the store like any change of the sign-in. */
export function listenForVerification(): Stop {
  return onReturn(() => {
    const { currentUser } = authentication();
    if (currentUser && !currentUser.emailVerified) reload(currentUser).catch(() => {});
  });
}
