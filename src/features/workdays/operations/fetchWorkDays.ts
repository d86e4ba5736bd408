import { limitToLast, query } from 'firebase/database';
import { removeDuplicates } from '@/domain/utils/collections';
import type { WorkDay, WorkDayIndexEntry } from '@/domain/records/workDay';
import { eachWithLists } from '@/domain/utils/storedLists';
import { readValue } from '@/services/firebase/database';
import { daysOf } from '../references';
import { getWorkDays } from './readWorkDays';

type WorkDays = Record<string, WorkDay>;
type Index = Record<string, WorkDayIndexEntry>;
type Days = [startDay?: string, endDay?: string];

// Reads for screens that keep their own lists. Either day may be missing; the answers are by id.

/** All of a company's; at least one of the days must be given. */
export async function fetchWorkDays(pin: string, ...days: Days): Promise<WorkDays> {
  return eachWithLists(await readValue<WorkDays>(daysOf(`WorkDaysMaster/${pin}`, ...days)));
}

export async function fetchJobWorkDays(pin: string, jobId: string, ...days: Days): Promise<WorkDays> {
  return readListed(pin, [await readValue<Index>(daysOf(`WorkDaysJob/${pin}/${jobId}`, ...days))]);
}

export async function fetchEmployeeWorkDays(pin: string, people: readonly string[], ...days: Days): Promise<WorkDays> {
  const indexes = people.map((id) => readValue<Index>(daysOf(`WorkDays/${pin}/${id}`, ...days)));
  return readListed(pin, await Promise.all(indexes));
}

/** Those of the given employees on the given jobs; an empty list does not narrow. */
export async function fetchWorkDaysFiltered(
  pin: string,
  startDay: string | undefined,
  endDay: string | undefined,
  employeeIds?: readonly string[] | null,
  jobIds?: readonly string[] | null,
): Promise<WorkDays> {
  if (employeeIds?.length) {
    const workDays = await fetchEmployeeWorkDays(pin, employeeIds, startDay, endDay);
    if (!jobIds?.length) return workDays;
    return Object.fromEntries(Object.entries(workDays).filter(([, { jobId }]) => jobId && jobIds.includes(jobId)));
  }
  if (!jobIds?.length) return fetchWorkDays(pin, startDay, endDay);
  const ofJobs = await Promise.all(jobIds.map((id) => fetchJobWorkDays(pin, id, startDay, endDay)));
  return Object.assign({}, ...ofJobs);
}

/** The latest day on which somebody worked on a job; null when nobody did. */
export async function getLastWorkDayJob(pin: string, jobId: string): Promise<WorkDayIndexEntry | null> {
  const index = await readValue<Index>(query(daysOf(`WorkDaysJob/${pin}/${jobId}`), limitToLast(1)));
  return Object.values(index ?? {})[0] ?? null;
}

async function readListed(pin: string, indexes: readonly (Index | null)[]): Promise<WorkDays> {
  const ids = removeDuplicates(indexes.flatMap((index) => Object.keys(index ?? {})));
  return Object.fromEntries((await getWorkDays(pin, ids)).map((workDay) => [workDay.id, workDay]));
}
