import { onAuthStateChanged } from 'firebase/auth';
import { onValue, ref } from 'firebase/database';
import { deepEqual } from '@/domain/collections';
import type { WorkDay } from '@/domain/records/workDay';
import { authentication } from '@/services/firebase/auth';
import { database } from '@/services/firebase/database';
import type { Stop } from '@/services/listeners/listenersManager';
import { notify } from '@/services/notify';
import { withTimeLimit } from '@/services/withTimeLimit';
import { listenToUserWorkDayTimer } from '../listeners/timer';
import { deleteWorkDayApi } from '../operations/workDayApi';
import { controlBackgroundTask, defineBackgroundTask } from './backgroundTask';
import { hurryConnection } from './connection';
import {
  addEvent,
  type ClockEvent,
  type ClockInEntries,
  dropEntry,
  findShift,
  getNext,
  getRunning,
  isUnfinished,
  markPrepared,
  markSent,
  takeAnswer,
  takeTimer,
} from './entries';
import { deleteLocalPhoto } from './localPhotos';
import { prepareOfflineWorkDay, storeFound } from './preparation';
import { sendWorkDay } from './sendWorkDay';
import { readEntries, writeEntries } from './storage';

export type ClockInCache = ReturnType<typeof createClockInCache>;

interface Watcher {
  pin: string;
  employeeId: string;
  listener(workDay: WorkDay | null): void;
}

let cache: ClockInCache | undefined;

/** The app has one. Its first use sends what an earlier run has left. */
export const getClockInCache = (): ClockInCache => (cache ??= createClockInCache());

/** Lets the system send unsent hours while the app is closed. To be called whenever the program starts. */
export const defineClockInTask = () => defineBackgroundTask(() => getClockInCache().executeBackgroundTask());

/** Keeps running and unsent work days on the device, and sends each of them in the order of its events. */
export function createClockInCache() {
  let entries: ClockInEntries = {};
  let isConnected = false;
  let storing = Promise.resolve();
  /** Changed here and not stored yet. The rest of what is stored may come from other pages. */
  const unstored = new Set<string>();
  const turns = new Map<string, Promise<unknown>>();
  const preparing = new Set<string>();
  const watchers = new Set<Watcher>();

  const loaded = refresh();
  onValue(ref(database(), '.info/connected'), (snapshot) => {
    isConnected = snapshot.val() === true;
    if (isConnected) void commitOfflineCache();
  });
  onAuthStateChanged(authentication(), (user) => void (user && isConnected && commitOfflineCache()));
  hurryConnection();

  /** Resolves when the device has it. */
  function change(next: ClockInEntries): Promise<void> {
    for (const id of Object.keys({ ...entries, ...next })) if (entries[id] !== next[id]) unstored.add(id);
    show(next);
    return store();
  }

  function show(next: ClockInEntries): void {
    const before = entries;
    entries = next;
    for (const { pin, employeeId, listener } of watchers) {
      const running = getRunning(entries, pin, employeeId);
      if (!deepEqual(running, getRunning(before, pin, employeeId))) listener(running);
    }
  }

  function store(): Promise<void> {
    return inStorage(async () => {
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
      void controlBackgroundTask(Object.values(entries).some(isUnfinished)).catch(notify);
    });
  }

  function refresh(): Promise<void> {
    return inStorage(async () => show(layUnstored(await readEntries())));
  }

  function layUnstored(stored: ClockInEntries): ClockInEntries {
    return [...unstored].reduce((next, id) => {
      const entry = entries[id];
      return entry ? { ...next, [id]: entry } : dropEntry(next, id);
    }, stored);
  }

  /** What the device cannot store stays in memory until the next change. */
  function inStorage(work: () => Promise<void>): Promise<void> {
    return (storing = storing.then(work).catch(notify));
  }

  /** Sends what waits of a work day. Resolves to how it stands then, or to nothing when nothing was sent. */
  function commit(id: string): Promise<WorkDay[] | undefined> {
    const send = () => sendEntry(id);
    const turn = (turns.get(id) ?? Promise.resolve()).then(send, send);
    turns.set(id, turn);
    return turn;
  }

  async function sendEntry(id: string): Promise<WorkDay[] | undefined> {
    let saved: WorkDay[] | undefined;
    for (let entry = entries[id]; entry?.offline && isOwn(entry.account); entry = entries[id]) {
      if (entry.deleted) {
        await deleteWorkDayApi(entry.company ?? '', entry);
        await change(dropEntry(entries, id));
        return [];
      }
      const { workDay, isRetry } = getNext(entry);
      await change(markSent(entries, id, workDay));
      saved = await sendWorkDay(workDay, { base: entry.base, isRetry });
      await change(takeAnswer(entries, id, workDay, saved));
    }
    return saved;
  }

  /** Hours never wait for photos and addresses: these follow. */
  async function prepare(id: string): Promise<void> {
    const entry = entries[id];
    if (!entry?.unprepared || entry.offline || preparing.has(id)) return;
    preparing.add(id);
    try {
      const { found, isComplete } = await prepareOfflineWorkDay(entry);
      await storeFound(entry, found);
      if (!isComplete) throw new Error('clock-in-unprepared');
      await change(markPrepared(entries, entry, found));
      for (const photo of [entry.clockInPhotoLocal, entry.clockOutPhotoLocal]) {
        if (photo) void deleteLocalPhoto(photo.url).catch(notify);
      }
    } finally {
      preparing.delete(id);
    }
  }

  /** Sends everything that waits. Resolves to whether nothing is left. */
  async function commitOfflineCache(): Promise<boolean> {
    await refresh();
    let isDone = true;
    for (const id of Object.keys(entries)) {
      try {
        await commit(id);
        await prepare(id);
      } catch (error) {
        notify(error);
        isDone = false;
      }
    }
    return isDone;
  }

  /** Keeps an event, and sends it when there is a connection. */
  async function add(event: ClockEvent): Promise<WorkDay[] | undefined> {
    await loaded;
    const { workDay } = event;
    const offline = workDay.offline || !isConnected;
    const account = authentication().currentUser?.uid;
    await change(addEvent(entries, { ...event, account, workDay: { ...workDay, offline } }));
    if (!isConnected) return undefined;
    const id = entries[workDay.id]?.id ?? findShift(entries, workDay.id)?.id ?? workDay.id;
    const saved = await withTimeLimit(commit(id));
    void prepare(id).catch(notify);
    return saved;
  }

  return {
    /**
     * Keeps a clock event or a change of a work day, and sends it when there is a connection. Resolves to the records that the
     * server has then, or to nothing while it has to wait. A failure is told, but the event stays and is sent later.
     */
    save: (workDay: WorkDay, opened?: WorkDay | null) => add({ workDay, opened }),

    remove: (workDay: WorkDay) => add({ workDay, opened: workDay, deleted: true }),

    /** Brings what waits of a work day to the server, for those who want to change it there. */
    async settle(workDay: WorkDay): Promise<void> {
      await loaded;
      const entry = entries[workDay.id] ?? findShift(entries, workDay.id);
      if (entry?.offline) await withTimeLimit(commit(entry.id));
    },

    /** Tells what an employee runs, as soon as something is known and at every change. */
    listenToWorkDayTimer(pin: string, employeeId: string, listener: Watcher['listener']): Stop {
      const watcher = { pin, employeeId, listener };
      watchers.add(watcher);
      const running = getRunning(entries, pin, employeeId);
      if (running) listener(running);
      const stop = listenToUserWorkDayTimer(pin, employeeId, (timer) => {
        void loaded.then(() => change(takeTimer(entries, pin, employeeId, timer)));
      });
      return () => {
        stop();
        watchers.delete(watcher);
      };
    },

    commitOfflineCache,

    async executeBackgroundTask(): Promise<boolean> {
      await authentication().authStateReady();
      return commitOfflineCache();
    },

    async getCacheAsync(): Promise<ClockInEntries> {
      await refresh();
      return entries;
    },

    /** Also what was never sent. */
    clearCache: () => void change({}),
  };
}

const isOwn = (account: string | undefined) => Boolean(account) && authentication().currentUser?.uid === account;
