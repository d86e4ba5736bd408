import AsyncStorage from '@react-native-async-storage/async-storage';
import type { Company } from '@/domain/records/company';
import type { WorkDay } from '@/domain/records/workDay';
import { authentication } from '@/services/firebase/auth';
import { notify } from '@/services/reporting/notify';
import { withTimeLimit } from '@/services/server/withTimeLimit';
import { requiresBreak } from '../editor/workDayErrors';
import { getClockInCache } from '../offline/clockInCache';
import { findEntry, toRecord } from '../offline/entries';
import { findWorkDay, joinStored } from '../operations/storedShifts';
import type { PressedEvent } from './workDayOperations';

// Where a break is required, "Clock Out" asks for it first, and stores nothing before that is answered. The press stands here meanwhile:
// whoever pockets the phone at the question is asked again when the app opens, and the answer clocks out as of the press.

export interface PressedClockOut extends PressedEvent {
  /** Who has pressed it, and in which company: nobody else is asked. */
  account: string;
  pin: string;
}

/** What has become of its shift since. */
export type Standing = 'lacksBreak' | 'hasBreak' | 'goesOn' | 'isOver';

/** So long somebody who opens the app waits at most before the question shows. */
const PATIENCE_MS = 3000;

const placeOf = (account: string, pin: string) => `PressedClockOut/${account}/${pin}/`;
const keyOf = ({ account, pin, previousWorkDay }: PressedClockOut) => placeOf(account, pin) + previousWorkDay.id;

/** The shifts whose question tells by itself when others have ended them. */
const asked = new Set<string>();
export const isAsked = (shiftId: string) => asked.has(shiftId);

export function keepClockOut(press: PressedClockOut): void {
  asked.add(press.previousWorkDay.id);
  AsyncStorage.setItem(keyOf(press), JSON.stringify(press)).catch(notify);
}

export function forgetClockOut(press: PressedClockOut, isOver = false): void {
  if (!isOver) asked.delete(press.previousWorkDay.id);
  AsyncStorage.removeItem(keyOf(press)).catch(notify);
}

/** Those that an earlier run of the app was closed over. */
export async function readClockOuts(account: string, pin: string): Promise<PressedClockOut[]> {
  const keys = (await AsyncStorage.getAllKeys()).filter((key) => key.startsWith(placeOf(account, pin)));
  const texts = await Promise.all(keys.map((key) => AsyncStorage.getItem(key)));
  const presses: PressedClockOut[] = texts.flatMap((text) => (text ? JSON.parse(text) : []));
  for (const { previousWorkDay } of presses) asked.add(previousWorkDay.id);
  return presses;
}

/** The shift as it stands now, or as this device knows it where nobody answers. */
export async function readPressedShift({ pin, previousWorkDay }: PressedClockOut): Promise<WorkDay | undefined> {
  const held = findEntry(await getClockInCache().getCacheAsync(), previousWorkDay.id);
  const shift = held ? toRecord(held) : previousWorkDay;
  if (held?.offline) return shift;
  await authentication().authStateReady();
  return withTimeLimit(findWorkDay(pin, shift), PATIENCE_MS).then(joinStored, () => shift);
}

export function findStanding(press: PressedClockOut, shift: WorkDay | undefined, company: Company): Standing {
  const { account, previousWorkDay: before } = press;
  const isKnown = (at: number) => before.editHistory?.some(({ timestamp }) => timestamp === at);
  const goesOn = shift?.editHistory?.some(
    ({ event, employeeId, timestamp }) =>
      event && (employeeId === account || employeeId === before.employeeID) && !isKnown(timestamp),
  );
  if (goesOn) return 'goesOn';
  if (!shift?.startDate) return 'isOver';
  return requiresBreak(company) && !shift.lunchTime ? 'lacksBreak' : 'hasBreak';
}
