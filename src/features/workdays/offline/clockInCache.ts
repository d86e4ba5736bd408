import { onAuthStateChanged } from 'firebase/auth';
import type { WorkDay } from '@/domain/records/workDay';
import { isPermissionDenied, isServerFull } from '@/domain/utils/errors';
import { createQueue } from '@/domain/utils/queue';
import { beforeSignOut } from '@/features/account';
import { authentication } from '@/services/firebase/auth';
import { isConnected as hasConnection, listenToConnection } from '@/services/firebase/database';
import type { Stop } from '@/services/listeners/listenersManager';
import { notify } from '@/services/reporting/notify';
import { isForgotten } from '@/services/server/inTurn';
import { isTimeout, TIME_LIMIT, withTimeLimit } from '@/services/server/withTimeLimit';
import { requireWritable } from '@/services/server/writeLock';
import { findWorkDay, joinStored } from '../operations/storedShifts';
import { isOwn, isSignedIn } from './account';
import { defineBackgroundTask } from './backgroundTask';
import { hurryConnection } from './connection';
import {
  addAgain,
  addEvent,
  type ClockEvent,
  type ClockInEntries,
  dropEntry,
  findEntry,
  findOver,
  getEarlier,
  markRefused,
  takeTimer,
} from './entries';
import { createEntryStore } from './entryStore';
import { tellEnded, type TellHours } from './overruled';
import { prepareEntry } from './preparation';
import { sendEntry } from './sendEntry';
import { listenToOtherPages } from './storage';
import { keepUntold, tellUntold } from './untold';
import { createWatchers, type TimerListener } from './watchers';

export type ClockInCache = ReturnType<typeof createClockInCache>;

/** A failed upload or lookup, and what a full server turned down, is tried again after this long: the connection may never drop. */
const TRY_AGAIN_MS = 30_000;

/** So long somebody who logs out waits for hours that are not sent yet. */
const LONGEST_SIGN_OUT = 10_000;

let cache: ClockInCache | undefined;

/** The app has one. Its first use sends what an earlier run has left. */
export const getClockInCache = (): ClockInCache => (cache ??= createClockInCache());

/** Lets the system send unsent hours while the app is closed. To be called whenever the program starts. */
export const defineClockInTask = () => defineBackgroundTask(() => getClockInCache().executeBackgroundTask());

/** Keeps running and unsent work days on the device, and sends each of them in the order of its events. */
function createClockInCache() {
  const entryListeners = new Set<(entries: ClockInEntries) => void>();
  const hoursListeners = new Set<TellHours>();
  let isInBackground = false;
  const tell: TellHours = (...news) => {
    if (isInBackground && hoursListeners.size === 0) keepUntold(...news);
    for (const listener of hoursListeners) listener(...news);
  };
  let isRead = false;
  const store = createEntryStore(() => {
    isRead = true;
    watchers.tellAll();
    for (const listener of entryListeners) listener(store.get());
  });
  const loaded = store.refresh();
  const watchers = createWatchers({
    getEntries: store.get,
    loaded,
    takeTimer: (pin, employeeId, timer) =>
      queue(`timer ${pin} ${employeeId}`, async () => {
        for (const entry of findOver(store.get(), pin, employeeId, timer)) {
          const { id, lastTurn } = entry;
          const isLost = lastTurn && (await isForgotten(lastTurn).catch(() => false));
          if (!isLost) {
            if (isOwn(employeeId))
              void findWorkDay(pin, entry).then((saved) => tellEnded(tell, joinStored(saved)), notify);
            continue;
          }
          void store.change(addAgain(store.get(), id));
          commit(id).catch(notify);
        }
        void store.change(takeTimer(store.get(), pin, employeeId, timer));
      }),
  });
  let isConnected = false;
  /** Saves that wait for an answer, and go on without one when the connection is lost. */
  const waiting = new Set<() => void>();
  const announced = new Set<Promise<void>>();
  const queue = createQueue();
  let retry: ReturnType<typeof setTimeout> | undefined;

  listenToConnection((isUp) => {
    isConnected = isUp;
    if (isConnected) void commitOfflineCache();
    else for (const goOn of waiting) goOn();
  });
  onAuthStateChanged(authentication(), (user) => {
    watchers.tellAll();
    if (user && isConnected) void commitOfflineCache();
  });
  // On a device that several people share, the next one cannot send it.
  beforeSignOut(sendBeforeSignOut, LONGEST_SIGN_OUT);
  hurryConnection();
  listenToOtherPages(() => {
    void store.refresh();
    // That page may be closed before it has sent it.
    tryLater();
  });

  /** Sends what waits of a work day. Resolves to how it stands then, or to nothing when nothing was sent. */
  function commit(id: string): Promise<WorkDay[] | undefined> {
    return queue(id, async () => {
      // An earlier shift ends a clock on the server that a later one would be taken to belong to.
      for (const earlier of getEarlier(store.get(), id)) {
        await commit(earlier).catch((error) => (isTimeout(error) ? Promise.reject(error) : notify(error)));
      }
      const answer = await sendEntry({ store, tell, isConnected: () => isConnected }, id).catch((error) => {
        if (isServerFull(error)) tryLater();
        throw error;
      });
      const rest = answer && answer.id !== id ? await commit(answer.id) : undefined;
      return rest ?? answer?.saved;
    });
  }

  const prepare = (id: string) =>
    prepareEntry(store, id).catch((error) => {
      tryLater();
      throw error;
    });

  function tryLater(): void {
    retry ??= setTimeout(() => {
      retry = undefined;
      if (isConnected) void commitOfflineCache();
    }, TRY_AGAIN_MS);
  }

  /** Whoever has pressed hears of a refusal once: it is tried again at every reconnect. Resolves to what was not deleted. */
  async function tellRefused(id: string): Promise<WorkDay[] | undefined> {
    if (!(await isSignedIn())) return undefined;
    const entry = store.get()[id];
    // An earlier release has kept refused deletions, and hid their shifts.
    const isTold = entry?.refused && !entry.deleted;
    if (!entry?.offline || isTold || hoursListeners.size === 0) return undefined;
    tell(entry, entry.employeeID, entry.deleted ? 'refusedDeletion' : 'refusal');
    await store.change(entry.deleted ? dropEntry(store.get(), id) : markRefused(store.get(), id));
    return entry.deleted && entry.base ? [entry.base] : undefined;
  }

  /** Soon after a start, the sign-in and the connection may still be on their way. */
  async function sendBeforeSignOut(): Promise<void> {
    await Promise.allSettled(announced);
    await loaded;
    const isUnsent = Object.values(store.get()).some(({ offline }) => offline);
    if (isUnsent) await authentication().authStateReady();
    if (isUnsent ? await hasConnection() : isConnected) await commitOfflineCache();
  }

  /** Sends everything that waits. Resolves to whether nothing is left. */
  async function commitOfflineCache(): Promise<boolean> {
    await store.refresh();
    const ids = Object.keys(store.get());
    let isDone = true;
    // The photos of one shift must not hold up the hours of the next.
    for (const step of [commit, prepare]) {
      for (const id of ids) {
        try {
          await step(id);
        } catch (error) {
          notify(error);
          isDone = false;
          if (step === commit && isPermissionDenied(error)) await tellRefused(id);
        }
      }
    }
    return isDone;
  }

  /**
   * Keeps a clock event or a change of a work day, and sends it when there is a connection. Resolves to the records that the
   * server has then, or to nothing while it has to wait, also for an answer. What is refused stays, and is sent again later.
   * `onKept` is called before all that, once the device has the event.
   */
  async function save(event: ClockEvent, onKept?: () => void): Promise<WorkDay[] | undefined> {
    requireWritable();
    // The event may follow one of another page.
    await store.refresh();
    const { workDay } = event;
    const offline = workDay.offline || !isConnected;
    // Right after a start the sign-in may not be restored.
    const account = authentication().currentUser?.uid ?? event.account;
    await store.change(addEvent(store.get(), { ...event, account, workDay: { ...workDay, offline } }));
    onKept?.();
    if (!isConnected) return undefined;
    const id = findEntry(store.get(), workDay.id)?.id ?? workDay.id;
    const sending = commit(id).catch(async (error) => {
      if (!isPermissionDenied(error)) throw error;
      notify(error);
      return tellRefused(id);
    });
    sending.then(
      () => prepare(id).catch(notify),
      () => {},
    );
    return awaitAnswer(sending);
  }

  function awaitAnswer(sending: Promise<WorkDay[] | undefined>): Promise<WorkDay[] | undefined> {
    return new Promise((resolve, reject) => {
      const goOn = () => resolve(undefined);
      waiting.add(goOn);
      withTimeLimit(sending, TIME_LIMIT)
        .then(resolve, (error) => (isTimeout(error) ? goOn() : reject(error)))
        .finally(() => waiting.delete(goOn));
    });
  }

  return {
    save,

    /** For a clock-in that is about to be saved: who logs out waits for it. */
    announce(clockIn: Promise<void>): Promise<void> {
      announced.add(clockIn);
      return clockIn.finally(() => announced.delete(clockIn));
    },

    /** Brings what waits of a work day to the server, for those who want to change it there. */
    async settle(workDay: WorkDay): Promise<void> {
      await loaded;
      const entry = findEntry(store.get(), workDay.id);
      if (entry?.offline) await withTimeLimit(commit(entry.id));
    },

    /** Tells what an employee runs, null when nothing does: as soon as that is known, and at every change. */
    listenToWorkDayTimer: (pin: string, employeeId: string, listener: TimerListener): Stop =>
      watchers.watch(pin, employeeId, listener),

    findTimer: watchers.findTimer,

    /** Tells what the device keeps: as soon as that is read, and at every change. */
    listenToEntries(listener: (entries: ClockInEntries) => void): Stop {
      entryListeners.add(listener);
      if (isRead) listener(store.get());
      return () => void entryListeners.delete(listener);
    },

    /** Tells when hours are not as this device has them. */
    listenToOverruled(listener: TellHours): Stop {
      hoursListeners.add(listener);
      void tellUntold(listener).catch(notify);
      return () => void hoursListeners.delete(listener);
    },

    commitOfflineCache,

    async executeBackgroundTask(): Promise<boolean> {
      isInBackground = true;
      await authentication().authStateReady();
      return commitOfflineCache().finally(() => (isInBackground = false));
    },

    async getCacheAsync(): Promise<ClockInEntries> {
      await store.refresh();
      return store.get();
    },

    /** Also what was never sent. */
    clearCache: () => void store.change({}),
  };
}
