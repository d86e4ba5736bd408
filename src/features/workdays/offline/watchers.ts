import { instantOf } from '@/domain/dates/dates';
import { deepEqual } from '@/domain/utils/collections';
import type { WorkDay, WorkDayTimer } from '@/domain/records/workDay';
import { LONGEST_SHIFT } from '@/domain/workDays/limits';
import { isConnected } from '@/services/firebase/database';
import type { Stop } from '@/services/listeners/listenersManager';
import { TIME_LIMIT, withTimeLimit } from '@/services/server/withTimeLimit';
import { listenToUserWorkDayTimer } from '../listeners/timer';
import { isOwn } from './account';
import { type ClockInEntries, getRunning } from './entries';

/** Gets the running work day, or null when none runs. It is not called while neither is known. */
export type TimerListener = (workDay: WorkDay | null) => void;

interface Watcher {
  pin: string;
  employeeId: string;
  listener: TimerListener;
  /** What the listener got last. */
  told?: WorkDay | null;
  /** Since when the clocks count that the server has: their owners end them without this device hearing of it. */
  since: number;
}

interface Source {
  getEntries(): ClockInEntries;
  /** Resolves when the entries that the device has stored are read. */
  loaded: Promise<void>;
  takeTimer(pin: string, employeeId: string, timer: WorkDayTimer | null): Promise<void>;
}

/** On a bad line nobody waits longer to clock in. Should a clock run after all, the two shifts become one. */
const PATIENCE_MS = 3000;

/** Those who want to know what an employee runs. */
export function createWatchers({ getEntries, loaded, takeTimer }: Source) {
  const watchers = new Set<Watcher>();

  function tell(watcher: Watcher, isKnown = watcher.told !== undefined): void {
    const { pin, employeeId, since } = watcher;
    const known = Object.entries(getEntries()).filter(
      ([, entry]) => entry.offline || isOwn(employeeId) || instantOf(entry.startDate) >= since,
    );
    const running = getRunning(Object.fromEntries(known), pin, employeeId);
    if (!watchers.has(watcher) || !(running || isKnown) || deepEqual(running, watcher.told)) return;
    watcher.told = running;
    watcher.listener(running);
  }

  /** `onDecided` hears when the server has answered, or that nobody waits for that any longer. */
  function watch(
    pin: string,
    employeeId: string,
    listener: TimerListener,
    onDecided = (_isAnswered: boolean) => {},
  ): Stop {
    const informed = [...watchers].find(
      (other) => other.pin === pin && other.employeeId === employeeId && other.told !== undefined,
    );
    const watcher: Watcher = { pin, employeeId, listener, since: informed?.since ?? Infinity };
    watchers.add(watcher);
    tell(watcher, Boolean(informed));
    if (watcher.since === -Infinity) onDecided(true);
    // Without a connection, the clock of somebody else counts as over after so long.
    const goByDevice = () => {
      watcher.since = Math.min(watcher.since, Date.now() - LONGEST_SHIFT);
      void loaded.then(() => {
        tell(watcher, true);
        onDecided(false);
      });
    };
    const patience = setTimeout(goByDevice, PATIENCE_MS);
    void isConnected().then((isUp) => isUp || goByDevice());
    const stop = listenToUserWorkDayTimer(pin, employeeId, (timer) => {
      void loaded.then(async () => {
        await takeTimer(pin, employeeId, timer);
        watcher.since = -Infinity;
        tell(watcher, true);
        onDecided(true);
      });
    });
    return () => {
      stop();
      clearTimeout(patience);
      watchers.delete(watcher);
    };
  }

  return {
    tellAll: () => watchers.forEach((watcher) => tell(watcher)),
    watch,

    /**
     * What a press would clock in beside. A clock that this device only remembers may have been ended elsewhere: that is worth a
     * longer wait for the server, without whose word it does not count. A device that knows itself `isOffline` waits for nothing.
     */
    async findTimer(pin: string, employeeId: string, isOffline = false): Promise<WorkDay | null> {
      let stop: Stop | undefined;
      const answer = new Promise<boolean>((resolve) => {
        const decide = (isAnswered: boolean) => {
          if (isAnswered || !getRunning(getEntries(), pin, employeeId)) resolve(isAnswered);
        };
        stop = watch(pin, employeeId, () => {}, decide);
        if (isOffline) void loaded.then(() => resolve(false));
      });
      const isAnswered = await withTimeLimit(answer, TIME_LIMIT).catch(() => false);
      stop?.();
      const certain = Object.entries(getEntries()).filter(([, { offline, base }]) => (offline ? !base : isAnswered));
      return getRunning(Object.fromEntries(certain), pin, employeeId);
    },
  };
}
