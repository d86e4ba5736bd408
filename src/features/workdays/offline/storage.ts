import AsyncStorage from '@react-native-async-storage/async-storage';
import { type ClockInCacheEntry, type ClockInEntries, versionOf } from './entries';

/** Each entry has a key of its own, so that no page of a browser can write over what another one has just added. */
const PREFIX = 'OfflineClockIn-Cache/';

/** Earlier releases kept all entries under this. */
const FORMER_KEY = 'OfflineClockIn-Cache';

/** A page that the system has stopped must not hold up the others. */
const PATIENCE_MS = 2000;

/** Changes what is stored while no other page of the browser does. Phones have one page, and plain HTTP has no locks. */
export async function changeEntries(change: (stored: ClockInEntries) => ClockInEntries): Promise<ClockInEntries> {
  const work = async () => {
    const stored = await readEntries();
    const next = change(stored);
    await write(stored, next);
    return next;
  };
  const locks = globalThis.navigator?.locks as LockManager | undefined;
  if (!locks) return work();
  const waiting = new AbortController();
  const patience = setTimeout(() => waiting.abort(), PATIENCE_MS);
  let turn: Promise<ClockInEntries> | undefined;
  await locks.request(PREFIX, { signal: waiting.signal }, () => (turn = work())).catch(() => {});
  clearTimeout(patience);
  return turn ?? work();
}

export async function readEntries(): Promise<ClockInEntries> {
  const keys = (await AsyncStorage.getAllKeys()).filter((key) => key.startsWith(PREFIX));
  const texts = await Promise.all(keys.map((key) => AsyncStorage.getItem(key)));
  // What has no text was removed by another page meanwhile.
  const entries: ClockInCacheEntry[] = texts.flatMap((text) => (text ? JSON.parse(text) : []));
  const stored = Object.fromEntries(entries.map((entry) => [entry.id, entry]));
  const former = await AsyncStorage.getItem(FORMER_KEY);
  return former ? takeFormer(stored, JSON.parse(former)) : stored;
}

/** A page that has been open since before the update goes on storing there. */
async function takeFormer(stored: ClockInEntries, former: ClockInEntries): Promise<ClockInEntries> {
  const isNew = (entry: ClockInCacheEntry) =>
    !stored[entry.id] || (entry.offline && versionOf(entry) > versionOf(stored[entry.id]));
  const taken = Object.values(former).filter(isNew);
  const all = { ...stored, ...Object.fromEntries(taken.map((entry) => [entry.id, entry])) };
  await write(stored, all);
  await AsyncStorage.removeItem(FORMER_KEY);
  return all;
}

/** A change may move an entry to another id: it must not be gone from the one before it has the other. */
async function write(stored: ClockInEntries, next: ClockInEntries): Promise<void> {
  for (const [id, entry] of Object.entries(next)) {
    if (entry !== stored[id]) await AsyncStorage.setItem(PREFIX + id, JSON.stringify(entry));
  }
  for (const id of Object.keys(stored)) if (!next[id]) await AsyncStorage.removeItem(PREFIX + id);
}

/** Tells when another page of the same browser has stored something. Phones have none. */
export function listenToOtherPages(listener: () => void): void {
  if (!('addEventListener' in globalThis)) return;
  globalThis.addEventListener('storage', ({ key }) => key?.startsWith(FORMER_KEY) && listener());
}
