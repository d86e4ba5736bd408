import AsyncStorage from '@react-native-async-storage/async-storage';
import type { ClockInEntries } from './entries';

const KEY = 'OfflineClockIn-Cache';

/** A page that the system has stopped must not hold up the others. */
const PATIENCE_MS = 2000;

/** Changes what is stored while no other page of the browser does. Phones have one page, and plain HTTP has no locks. */
export async function changeEntries(change: (stored: ClockInEntries) => ClockInEntries): Promise<ClockInEntries> {
  const work = async () => {
    const next = change(await readEntries());
    await AsyncStorage.setItem(KEY, JSON.stringify(next));
    return next;
  };
  const locks = globalThis.navigator?.locks as LockManager | undefined;
  if (!locks) return work();
  const waiting = new AbortController();
  const patience = setTimeout(() => waiting.abort(), PATIENCE_MS);
  let turn: Promise<ClockInEntries> | undefined;
  await locks.request(KEY, { signal: waiting.signal }, () => (turn = work())).catch(() => {});
  clearTimeout(patience);
  return turn ?? work();
}

export async function readEntries(): Promise<ClockInEntries> {
  return JSON.parse((await AsyncStorage.getItem(KEY)) ?? '{}');
}

/** Tells when another page of the same browser has stored something. Phones have none. */
export function listenToOtherPages(listener: () => void): void {
  if (!('addEventListener' in globalThis)) return;
  globalThis.addEventListener('storage', ({ key }) => key === KEY && listener());
}
