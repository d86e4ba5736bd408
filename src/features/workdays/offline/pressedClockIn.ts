import AsyncStorage from '@react-native-async-storage/async-storage';
import type { WorkDay } from '@/domain/records/workDay';
import type { Stop } from '@/services/listeners/listenersManager';
import { notify } from '@/services/reporting/notify';
import { getClockInCache } from './clockInCache';

// Right after a start or a press on a name, it is not known yet whether somebody's clock runs. A clock-in waits for that before
// the clock-in cache takes it, and stands here meanwhile, so that it is not lost when the app is closed.

export interface Press {
  /** It names its company. */
  workDay: WorkDay;
  /** Who has pressed: nobody else can go on with it. */
  account: string | undefined;
}

const PREFIX = 'PressedClockIn/';

/** Presses of an earlier run that are being taken up. */
let resuming: Promise<unknown> = Promise.resolve();

/** Resolves to the clock that runs already, if one does. The press is kept until `forgetPress`. */
export async function findTimer(press: Press): Promise<WorkDay | null> {
  // Where there is no room, it counts all the same.
  await AsyncStorage.setItem(PREFIX + press.workDay.id, JSON.stringify(press)).catch(notify);
  await resuming;
  return readTimer(press);
}

export const forgetPress = (id: string): void => void AsyncStorage.removeItem(PREFIX + id).catch(notify);

/** Starts the clocks that an earlier run of the app was closed over. */
export function resumePresses(account: string): void {
  resuming = resume(account).catch(notify);
}

async function resume(account: string): Promise<void> {
  const keys = (await AsyncStorage.getAllKeys()).filter((key) => key.startsWith(PREFIX));
  await Promise.all(
    keys.map(async (key) => {
      const press = await read(key);
      if (press?.account !== account) return;
      const timer = await readTimer(press);
      const { id } = press.workDay;
      // Another page of the browser may have gone on with it.
      const isOpen = !timer && (await read(key)) && !(await getClockInCache().getCacheAsync())[id];
      if (isOpen) await keep(press);
      forgetPress(id);
    }),
  );
}

/** Resolves when the device has it, whether or not it can be sent. */
const keep = (press: Press) =>
  new Promise<void>((resolve) => {
    getClockInCache()
      .save(press, resolve)
      .catch(notify)
      .finally(() => resolve());
  });

async function read(key: string): Promise<Press | undefined> {
  const text = await AsyncStorage.getItem(key);
  return text ? JSON.parse(text) : undefined;
}

function readTimer({ workDay: { company = '', employeeID } }: Press): Promise<WorkDay | null> {
  let stop: Stop | undefined;
  const found = new Promise<WorkDay | null>((resolve) => {
    stop = getClockInCache().listenToWorkDayTimer(company, employeeID, resolve);
  });
  return found.finally(() => stop?.());
}
