import AsyncStorage from '@react-native-async-storage/async-storage';
import { reloadAppAsync } from 'expo';

const RESTARTED = 'RESTARTED';

/** Starts the app anew, as if it had been opened again. */
export async function restartApp(): Promise<void> {
  await AsyncStorage.setItem(RESTARTED, '1').catch(() => {});
  await reloadAppAsync();
}

let restarted: Promise<boolean> | undefined;

/** Whether the app started this run itself. The system then still names the link and the notice that opened the one before. */
export const wasRestarted = (): Promise<boolean> => (restarted ??= takeMark());

async function takeMark(): Promise<boolean> {
  const mark = await AsyncStorage.getItem(RESTARTED);
  if (mark) await AsyncStorage.removeItem(RESTARTED);
  return Boolean(mark);
}
