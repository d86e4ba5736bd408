import { createQueue } from '@/domain/utils/queue';
import { notify } from '@/services/reporting/notify';
import { controlBackgroundTask } from './backgroundTask';
import { type ClockInEntries, dropEntry, isUnfinished } from './entries';
import { readEntries, writeEntries } from './storage';

/** The entries of this device. Pages of the same browser share them: each stores only what it has changed. */
export function createEntryStore(onChange: () => void) {
  let entries: ClockInEntries = {};
  const unstored = new Set<string>();
  const queue = createQueue();

  const store = {
    get: () => entries,

    /** Shows at once. Resolves when the device has it. */
    change(next: ClockInEntries): Promise<void> {
      for (const id of Object.keys({ ...entries, ...next })) if (entries[id] !== next[id]) unstored.add(id);
      show(next);
      return inTurn(write);
    },

    /** Takes over what other pages have stored. */
    refresh: (): Promise<void> => inTurn(async () => show(layUnstored(await readEntries()))),
  };
  return store;

  function show(next: ClockInEntries): void {
    entries = next;
    onChange();
  }

  async function write(): Promise<void> {
    if (unstored.size === 0) return;
    const next = layUnstored(await readEntries());
    const ids = [...unstored];
    unstored.clear();
    try {
      await writeEntries(next);
    } catch (error) {
      for (const id of ids) unstored.add(id);
      throw error;
    }
    // The device has the events, also where nothing runs in the background.
    await controlBackgroundTask(Object.values(next).some(isUnfinished)).catch(notify);
  }

  function layUnstored(stored: ClockInEntries): ClockInEntries {
    return [...unstored].reduce((next, id) => {
      const entry = entries[id];
      return entry ? { ...next, [id]: entry } : dropEntry(next, id);
    }, stored);
  }

  /** What the device cannot store stays in memory, and the next change tries again. */
  function inTurn(work: () => Promise<void>): Promise<void> {
    return queue('storage', work).catch(notify);
  }
}
