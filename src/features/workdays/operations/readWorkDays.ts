import { endAt, get, limitToFirst, orderByChild, query, ref, startAfter, startAt } from 'firebase/database';
import type { WorkDay, WorkDayTimer } from '@/domain/records/workDay';
import { isPermissionDenied } from '@/domain/utils/errors';
import { withLists } from '@/domain/utils/storedLists';
import { database, readValue } from '@/services/firebase/database';
import { TIME_LIMIT, withTimeLimit } from '@/services/server/withTimeLimit';

/** So many single records are asked for at once. */
const GROUP = 50;
/** The first portion of a job's history, and the most that the rules let one read have. */
const PORTION = 50;
const MOST = 500;

/** Null when there is none. */
export const getWorkDay = (pin: string, id: string) =>
  readValue<WorkDay>(`WorkDaysMaster/${pin}/${id}`).then(withLists);

/** The running work day of an employee, if any. */
export const getWorkDayTimer = (pin: string, employeeId: string) =>
  readValue<WorkDayTimer>(`WorkDayTimers/${pin}/${employeeId}`).then(withLists);

/** Those that exist, in the order of their ids. For a member, one that an admin gave to somebody else is gone. */
export async function getWorkDays(pin: string, ids: readonly string[]): Promise<WorkDay[]> {
  const found: WorkDay[] = [];
  for (let start = 0; start < ids.length; start += GROUP) {
    const group = await Promise.all(ids.slice(start, start + GROUP).map((id) => readIfAllowed(pin, id)));
    found.push(...group.filter((workDay) => workDay !== null && workDay !== 'refused'));
  }
  return found;
}

/**
 * All work days on a job, which may be thousands. Once the signal is aborted, no further portion is read. Whatever else the
 * app asks waits behind a portion, so they only grow as long as they come fast.
 */
export async function getJobHistory(pin: string, jobId: string, signal: AbortSignal): Promise<WorkDay[]> {
  const byJob = query(ref(database(), `WorkDaysMaster/${pin}`), orderByChild('jobId'), endAt(jobId));
  const found: WorkDay[] = [];
  let size = PORTION;
  while (!signal.aborted) {
    const began = Date.now();
    const last = found.at(-1);
    const start = last ? startAfter(jobId, last.id) : startAt(jobId);
    const portion = await withTimeLimit(get(query(byJob, start, limitToFirst(size))));
    portion.forEach((record) => void found.push(withLists(record.val())));
    if (portion.size < size) break;
    if (Date.now() - began < TIME_LIMIT / 5) size = Math.min(2 * size, MOST);
  }
  return found;
}

/** Whether one of the ids holds a record, maybe of somebody else, which members may neither read nor write. */
export async function isAnyTaken(pin: string, ids: readonly string[]): Promise<boolean> {
  return (await Promise.all(ids.map((id) => readIfAllowed(pin, id)))).some((found) => found !== null);
}

function readIfAllowed(pin: string, id: string): Promise<WorkDay | null | 'refused'> {
  return getWorkDay(pin, id).catch((error: unknown) => {
    if (isPermissionDenied(error)) return 'refused';
    throw error;
  });
}
