import type { WorkDay } from '@/domain/records/workDay';
import { removeDuplicates } from '@/domain/utils/collections';
import { getShiftId, joinOvernightShift, leaveOutOthers } from '@/domain/workDays/joinOvernightShift';
import { getHalfIds } from '@/domain/workDays/splitOvernightShift';
import { isHalf } from '@/domain/workDays/workDayPaths';
import { getWorkDays } from './readWorkDays';

// A shift is stored in one record, or in two when it was split at midnight.

/** What a write to a shift reads. */
export function placesOf(pin: string, versions: readonly WorkDay[]): string[] {
  const timers = versions.map(({ employeeID }) => `WorkDayTimers/${pin}/${employeeID}`);
  return removeDuplicates([...idsOf(versions).map((id) => `WorkDaysMaster/${pin}/${id}`), ...timers]);
}

/** Finds a work day as it is stored now: its shift may have been split, and a half may be part of a whole one again. */
export async function findWorkDay(pin: string, workDay: WorkDay): Promise<WorkDay[]> {
  const shiftId = getShiftId(workDay);
  const halfId = getHalfIds(shiftId)[workDay.overnightStartId ? 1 : 0];
  const ids = isHalf(workDay) ? removeDuplicates([workDay.id, shiftId, halfId]) : idsOf([workDay]);
  return readShift(pin, [workDay], ids);
}

/** Everything that is stored of a shift, split or not. */
export const getShift = (pin: string, versions: readonly WorkDay[]) => readShift(pin, versions, idsOf(versions));

/** Members write the links between halves, and may name the work days of others: those stay as they are. */
async function readShift(pin: string, versions: readonly WorkDay[], ids: readonly string[]): Promise<WorkDay[]> {
  const found = await getWorkDays(pin, ids);
  const own = versions.flatMap(({ id }) => [id, ...getHalfIds(id)]);
  const [shift = versions[0]] = leaveOutOthers(
    found.filter(({ id }) => own.includes(id)),
    versions.map(employeeOf),
  );
  return found.filter(({ employeeID }) => employeeID === shift?.employeeID);
}

function idsOf(versions: readonly WorkDay[]): string[] {
  const ids = versions.flatMap((version) => {
    const id = getShiftId(version);
    return [id, ...getHalfIds(id), version.id, version.overnightStartId ?? [], version.overnightEndId ?? []].flat();
  });
  return removeDuplicates(ids);
}

/** The whole shift that its records hold. */
export function joinStored(stored: readonly WorkDay[]): WorkDay | undefined {
  const half = stored.find(isHalf);
  if (!half) return stored[0];
  const twin = stored.find((other) => other !== half) ?? null;
  const updatedAt = Math.max(half.updatedAt ?? 0, twin?.updatedAt ?? 0);
  return { ...joinOvernightShift(half, twin), updatedAt };
}

export const employeeOf = ({ employeeID }: WorkDay) => employeeID;
