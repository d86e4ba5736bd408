import { authentication } from '@/services/firebase/auth';

export const isOwn = (account: string | undefined) => Boolean(account) && authentication().currentUser?.uid === account;

/** A new password ends the sign-ins of other devices. What they hold is sent after the next one. */
export const isSignedIn = async () =>
  Boolean(
    await authentication()
      .currentUser?.getIdToken(true)
      .catch(() => ''),
  );
