import type { WorkDay, WorkDayTimer } from '@/domain/records/workDay';
import { readValue } from '@/services/firebase/database';

/** A job's whole history has thousands of records. */
const GROUP = 50;

/** Null when there is none. */
export const getWorkDay = (pin: string, id: string) => readValue<WorkDay>(`WorkDaysMaster/${pin}/${id}`);

/** The running work day of an employee, if any. */
export const getWorkDayTimer = (pin: string, employeeId: string) =>
  readValue<WorkDayTimer>(`WorkDayTimers/${pin}/${employeeId}`);

/** Those that exist, in the order of their ids. */
export async function getWorkDays(pin: string, ids: readonly string[]): Promise<WorkDay[]> {
  const found: WorkDay[] = [];
  for (let start = 0; start < ids.length; start += GROUP) {
    const group = await Promise.all(ids.slice(start, start + GROUP).map((id) => getWorkDay(pin, id)));
    found.push(...group.filter((workDay) => workDay !== null));
  }
  return found;
}
