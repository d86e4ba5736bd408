import AsyncStorage from '@react-native-async-storage/async-storage';
import { generateUid } from '@/domain/utils/ids';

const KEY = 'device-id';

let id: Promise<string> | undefined;

/** The same for as long as the app is installed. */
export const getDeviceId = (): Promise<string> => (id ??= readId());

async function readId(): Promise<string> {
  const stored = await AsyncStorage.getItem(KEY);
  if (stored) return stored;
  const created = generateUid();
  await AsyncStorage.setItem(KEY, created);
  return created;
}
