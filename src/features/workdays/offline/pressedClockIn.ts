import AsyncStorage from '@react-native-async-storage/async-storage';
import { instantOf } from '@/domain/dates/dates';
import type { WorkDay } from '@/domain/records/workDay';
import { LONGEST_SHIFT } from '@/domain/workDays/limits';
import { notify } from '@/services/reporting/notify';
import { getClockInCache } from './clockInCache';
import type { ClockEvent } from './entries';
import { deleteLocalPhoto } from './localPhotos';

// Right after a start or a press on a name, it is not known yet whether somebody's clock runs. A clock-in waits for that before
// the clock-in cache takes it, and stands here meanwhile, so that it is not lost when the app is closed.

const PREFIX = 'PressedClockIn/';

/** Presses of an earlier run that are being taken up. */
let resuming: Promise<unknown> = Promise.resolve();

/** Presses of which it is not known yet whether they start a clock. */
const waiting = new Set<ClockEvent>();

/** Until `forgetPress` or `dropPress`, for its account. Where there is no room, it counts all the same. */
export const keepPress = (press: ClockEvent): Promise<void> =>
  AsyncStorage.setItem(PREFIX + press.workDay.id, JSON.stringify(press)).catch(notify);

/** Resolves to the clock that runs already, null when none does, or to nothing when the press was withdrawn meanwhile. */
export const findTimer = (press: ClockEvent) => readTimer(press, resuming, press.workDay.offline);

/** Whoever clocks out has not clocked in for what comes after. */
export function withdrawPresses(pin: string, employeeId: string): void {
  for (const press of waiting) {
    const { company, employeeID } = press.workDay;
    if (company !== pin || employeeID !== employeeId) continue;
    waiting.delete(press);
    dropPress(press);
  }
}

export const forgetPress = (id: string): void => void AsyncStorage.removeItem(PREFIX + id).catch(notify);

/** For one that starts no clock. */
export function dropPress({ workDay: { id, clockInPhotoLocal } }: ClockEvent): void {
  forgetPress(id);
  if (clockInPhotoLocal) void deleteLocalPhoto(clockInPhotoLocal.url).catch(notify);
}

/** Starts its clock, whichever company is open by then. Resolves when the device has that, whether or not it can be sent. */
export const startClock = (press: ClockEvent) =>
  new Promise<void>((resolve) => {
    const handOver = () => {
      forgetPress(press.workDay.id);
      resolve();
    };
    getClockInCache().save(press, handOver).catch(notify).finally(handOver);
  });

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
      const { id, startDate, timerStart } = press.workDay;
      const isOver = instantOf(startDate) < Date.now() - LONGEST_SHIFT;
      const timer = isOver ? undefined : await readTimer(press);
      const entry = (await getClockInCache().getCacheAsync())[id];
      // Another page of the browser may have gone on with it.
      if (timer?.id === id || entry?.timerStart === timerStart || !(await read(key))) forgetPress(id);
      else if (timer !== null) dropPress(press);
      else await startClock(press);
    }),
  );
}

async function read(key: string): Promise<ClockEvent | undefined> {
  const text = await AsyncStorage.getItem(key);
  return text ? JSON.parse(text) : undefined;
}

async function readTimer(
  press: ClockEvent,
  earlier?: Promise<unknown>,
  isOffline?: boolean,
): Promise<WorkDay | null | undefined> {
  const { company = '', employeeID } = press.workDay;
  waiting.add(press);
  await earlier;
  const timer = await getClockInCache().findTimer(company, employeeID, isOffline);
  return waiting.delete(press) ? timer : undefined;
}
