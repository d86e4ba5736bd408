import { deepEqual } from '@/domain/utils/collections';
import type { WorkDay, WorkDayTimer } from '@/domain/records/workDay';
import { isConnected } from '@/services/firebase/database';
import type { Stop } from '@/services/listeners/listenersManager';
import { listenToUserWorkDayTimer } from '../listeners/timer';
import { type ClockInEntries, getRunning } from './entries';

/** Gets the running work day, or null when none runs. It is not called while neither is known. */
export type TimerListener = (workDay: WorkDay | null) => void;

interface Watcher {
  pin: string;
  employeeId: string;
  listener: TimerListener;
  /** What the listener got last. */
  told?: WorkDay | null;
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
    const running = getRunning(getEntries(), watcher.pin, watcher.employeeId);
    if (!watchers.has(watcher) || !(running || isKnown) || deepEqual(running, watcher.told)) return;
    watcher.told = running;
    watcher.listener(running);
  }

  return {
    tellAll: () => watchers.forEach((watcher) => tell(watcher)),

    watch(pin: string, employeeId: string, listener: TimerListener): Stop {
      const watcher = { pin, employeeId, listener };
      const isKnown = [...watchers].some(
        (other) => other.pin === pin && other.employeeId === employeeId && other.told !== undefined,
      );
      watchers.add(watcher);
      tell(watcher, isKnown);
      const goByDevice = () => void loaded.then(() => tell(watcher, true));
      const patience = setTimeout(goByDevice, PATIENCE_MS);
      void isConnected().then((isUp) => isUp || goByDevice());
      const stop = listenToUserWorkDayTimer(pin, employeeId, (timer) => {
        void loaded.then(async () => {
          await takeTimer(pin, employeeId, timer);
          tell(watcher, true);
        });
      });
      return () => {
        stop();
        clearTimeout(patience);
        watchers.delete(watcher);
      };
    },
  };
}
