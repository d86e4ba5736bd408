import AsyncStorage from '@react-native-async-storage/async-storage';
import { createKeyValueStorage } from './keyValueStorage';
import type { StateStorage } from './stateStorage';

export function openStorage(key: string): StateStorage {
  return createKeyValueStorage(AsyncStorage, key);
}
