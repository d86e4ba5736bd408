import { ref, set } from 'firebase/database';
import { beforeSignOut } from '@/features/account';
import { authentication } from '@/services/firebase/auth';
import { database } from '@/services/firebase/database';
import { withTimeLimit } from '@/services/server/withTimeLimit';
import type { AppThunk } from '@/store/dispatch';
import { getActiveUser } from '@/store/selectors/getters';
import { getDeviceId } from './deviceId';

/** Sends the user's pushes to this device until they sign out. */
export function registerToken(token: string): AppThunk<Promise<void>> {
  return async (_dispatch, getState) => {
    const { id } = getActiveUser(getState());
    // A developer who sees the app as somebody else does not get that person's pushes.
    if (!id || id !== authentication().currentUser?.uid) return;
    beforeSignOut(unRegisterToken);
    await writeToken(id, token);
  };
}

/** Needs the sign-in: afterwards the database no longer takes the token back. */
export async function unRegisterToken(): Promise<void> {
  const userId = authentication().currentUser?.uid;
  if (userId) await writeToken(userId, null);
}

async function writeToken(userId: string, token: string | null): Promise<void> {
  await withTimeLimit(set(ref(database(), `DeviceTokens/${userId}/${await getDeviceId()}`), token));
}
