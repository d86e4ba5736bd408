import AsyncStorage from '@react-native-async-storage/async-storage';
import { ref, set } from 'firebase/database';
import { beforeSignOut } from '@/features/account';
import { loadPushService } from '@/services/device/pushService';
import { authentication } from '@/services/firebase/auth';
import { database } from '@/services/firebase/database';
import { withTimeLimit } from '@/services/server/withTimeLimit';
import type { AppThunk } from '@/store/dispatch';
import { getActiveUser } from '@/store/selectors/getters';
import { getDeviceId } from './deviceId';

/** Stands on the device while its token may still be on the server under somebody who has signed out. */
const LEFT_BEHIND = 'push-token-left-behind';

/** Sends the user's pushes to this device until they sign out. */
export function registerToken(token: string): AppThunk<Promise<void>> {
  return async (_dispatch, getState) => {
    const { id } = getActiveUser(getState());
    // A developer who sees the app as somebody else does not get that person's pushes.
    if (!id || id !== authentication().currentUser?.uid) return;
    beforeSignOut(unRegisterToken);
    await writeToken(id, token);
    // The server takes it away from whoever had it before.
    await AsyncStorage.removeItem(LEFT_BEHIND);
  };
}

/** Needs the sign-in: afterwards the database no longer takes the token back. */
export async function unRegisterToken(): Promise<void> {
  const userId = authentication().currentUser?.uid;
  if (!userId) return;
  await AsyncStorage.setItem(LEFT_BEHIND, userId);
  await writeToken(userId, null);
  await AsyncStorage.removeItem(LEFT_BEHIND);
}

/** Makes a token void that a sign-out without a connection has left, since the next person may hold this device. */
export async function voidLeftToken(): Promise<void> {
  if (!(await AsyncStorage.getItem(LEFT_BEHIND))) return;
  await (await loadPushService())?.deleteToken();
  await AsyncStorage.removeItem(LEFT_BEHIND);
}

async function writeToken(userId: string, token: string | null): Promise<void> {
  await withTimeLimit(set(ref(database(), `DeviceTokens/${userId}/${await getDeviceId()}`), token));
}
