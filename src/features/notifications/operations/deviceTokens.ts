import AsyncStorage from '@react-native-async-storage/async-storage';
import { onIdTokenChanged } from 'firebase/auth';
import { ref, set } from 'firebase/database';
import { beforeSignOut } from '@/features/account';
import { loadPushService } from '@/services/device/pushService';
import { authentication } from '@/services/firebase/auth';
import { database } from '@/services/firebase/database';
import type { Stop } from '@/services/listeners/listenersManager';
import { withTimeLimit } from '@/services/server/withTimeLimit';
import type { AppThunk } from '@/store/dispatch';
import { getActiveUser } from '@/store/selectors/getters';
import { getDeviceId } from './deviceId';

/** Stands on the device while the server may have its token: the sign-in can end without `deAuth`. */
const LEFT_BEHIND = 'push-token-left-behind';

/** Sends the user's pushes to this device until they sign out. */
export function registerToken(token: string): AppThunk<Promise<void>> {
  return async (_dispatch, getState) => {
    const { id } = getActiveUser(getState());
    // A developer who sees the app as somebody else does not get that person's pushes.
    if (!id || id !== authentication().currentUser?.uid) return;
    beforeSignOut(unRegisterToken);
    await AsyncStorage.setItem(LEFT_BEHIND, id);
    // The server takes it away from whoever had it before.
    await writeToken(id, token);
  };
}

/** Registers the device again whenever its sign-in is renewed: at a new password the server forgets all devices. */
export function keepRegistered(token: string): AppThunk<Stop> {
  return (dispatch) =>
    onIdTokenChanged(authentication(), (account) => {
      if (account) dispatch(registerToken(token)).catch(() => undefined);
    });
}

/** Needs the sign-in: afterwards the database no longer takes the token back. */
export async function unRegisterToken(): Promise<void> {
  const userId = authentication().currentUser?.uid;
  if (!userId) return;
  await writeToken(userId, null);
  await AsyncStorage.removeItem(LEFT_BEHIND);
}

/** Makes a token void that the last sign-in has left, since the next person may hold this device. */
export async function voidLeftToken(): Promise<void> {
  if (!(await AsyncStorage.getItem(LEFT_BEHIND))) return;
  await (await loadPushService())?.deleteToken();
  await AsyncStorage.removeItem(LEFT_BEHIND);
}

async function writeToken(userId: string, token: string | null): Promise<void> {
  await withTimeLimit(set(ref(database(), `DeviceTokens/${userId}/${await getDeviceId()}`), token));
}
