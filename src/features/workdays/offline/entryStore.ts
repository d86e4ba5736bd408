import { createQueue } from '@/domain/utils/queue';
import { notify } from '@/services/reporting/notify';
import { controlBackgroundTask } from './backgroundTask';
import { type ClockInEntries, dropEntry, isUnfinished, versionOf } from './entries';
import { changeEntries, readEntries } from './storage';

export type EntryStore = ReturnType<typeof createEntryStore>;

/**
 * The entries of this device. Pages of the same browser share them: each stores only what it has changed, and no page's older
 * version takes the place of an unsent later one.
 */
export function createEntryStore(onChange: () => void) {
  let entries: ClockInEntries = {};
  /** By id: the version that this page knew of what it has changed. */
  const unstored = new Map<string, number>();
  const queue = createQueue();

  const store = {
    get: () => entries,

    /** Shows at once. Resolves when the device has it. */
    change(next: ClockInEntries): Promise<void> {
      for (const id of Object.keys({ ...entries, ...next })) {
        if (entries[id] !== next[id]) unstored.set(id, Math.max(versionOf(entries[id]), versionOf(next[id])));
      }
      show(next);
      return inTurn(write);
    },

    /** Takes over what other pages have stored. */
    refresh: (): Promise<void> =>
      inTurn(async () => {
        const stored = await readEntries();
        for (const [id, entry] of Object.entries(entries)) {
          if (entry.offline && stored[id] && versionOf(stored[id]) < versionOf(entry))
            unstored.set(id, versionOf(entry));
        }
        show(layUnstored(stored));
        await write();
      }),
  };
  return store;

  function show(next: ClockInEntries): void {
    entries = next;
    onChange();
  }

  async function write(): Promise<void> {
    if (unstored.size === 0) return;
    let versions: [string, number][] = [];
    const takeUnstored = (stored: ClockInEntries) => {
      const next = layUnstored(stored);
      versions = [...unstored];
      unstored.clear();
      return next;
    };
    let next: ClockInEntries;
    try {
      next = await changeEntries(takeUnstored);
    } catch (error) {
      for (const [id, version] of versions) unstored.set(id, Math.max(version, unstored.get(id) ?? 0));
      throw error;
    }
    // The device has the events, also where nothing runs in the background.
    await controlBackgroundTask(Object.values(next).some(isUnfinished)).catch(notify);
  }

  function layUnstored(stored: ClockInEntries): ClockInEntries {
    return [...unstored].reduce((next, [id, version]) => {
      if (stored[id]?.offline && versionOf(stored[id]) > version) return next;
      const entry = entries[id];
      return entry ? { ...next, [id]: entry } : dropEntry(next, id);
    }, stored);
  }

  /** What the device cannot store stays in memory, and the next change tries again. */
  function inTurn(work: () => Promise<void>): Promise<void> {
    return queue('storage', work).catch(notify);
  }
}
