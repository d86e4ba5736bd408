import AsyncStorage from '@react-native-async-storage/async-storage';
import { reloadAppAsync } from 'expo';

const RESTARTED = 'RESTARTED';

/** Starts the app anew, as if it had been opened again. */
export async function restartApp(): Promise<void> {
  await AsyncStorage.setItem(RESTARTED, '1').catch(() => {});
  await reloadAppAsync();
}

/** Whether the app restarted itself instead of being opened. True once. */
export async function wasRestarted(): Promise<boolean> {
  const mark = await AsyncStorage.getItem(RESTARTED);
  if (mark) await AsyncStorage.removeItem(RESTARTED);
  return Boolean(mark);
}
