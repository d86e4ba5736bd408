import AsyncStorage from '@react-native-async-storage/async-storage';
import type { ClockInEntries } from './entries';

const KEY = 'OfflineClockIn-Cache';

export async function readEntries(): Promise<ClockInEntries> {
  return JSON.parse((await AsyncStorage.getItem(KEY)) ?? '{}');
}

/** Tells when another page of the same browser has stored something. Phones have none. */
export function listenToOtherPages(listener: () => void): void {
  if (!('addEventListener' in globalThis)) return;
  globalThis.addEventListener('storage', ({ key }) => key === KEY && listener());
}

export async function writeEntries(entries: ClockInEntries): Promise<void> {
  await AsyncStorage.setItem(KEY, JSON.stringify(entries));
}
