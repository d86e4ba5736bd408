import AsyncStorage from '@react-native-async-storage/async-storage';
import type { ClockInEntries } from './entries';

const KEY = 'OfflineClockIn-Cache';

export async function readEntries(): Promise<ClockInEntries> {
  return JSON.parse((await AsyncStorage.getItem(KEY)) ?? '{}');
}

export async function writeEntries(entries: ClockInEntries): Promise<void> {
  await AsyncStorage.setItem(KEY, JSON.stringify(entries));
}
