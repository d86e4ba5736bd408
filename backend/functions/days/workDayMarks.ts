import { isDeepStrictEqual } from 'node:util';
import type { DateRange } from '@/domain/records/dateRange';
import type { RecordedDate } from '@/domain/records/recordedDate';
import type { WorkDay } from '@/domain/records/workDay';
import { groupBy, mapValues } from '@/domain/utils/collections';
import { withLists } from '@/domain/utils/storedLists';
import { isKey } from '../shared/callers';
import { readRecord } from '../companies/records';
import { database } from '../shared/firebase';
import { fewAtOnce, inTurns, settle } from '../shared/turns';
import { alone, changedPlaces, companyStands, correctDate, correctLists, isDay, type Place } from './dayLists';
import { readMany, readRange } from './readRange';

type Version = WorkDay | null;

/** What the day of a work day knows of it. The versions only tell where to look. */
export async function markWorkDay(pin: string, id: string, before: Version, after: Version): Promise<void> {
  const places = changedPlaces(jobPlaces(before), jobPlaces(after));
  const days = [before, after].flatMap((version) => (isFiled(version) ? [version] : []));
  if (isDeepStrictEqual(countedFields(before), countedFields(after))) return;
  await correctJobs(pin, id, places);
  await Promise.all(
    days.map(({ queryDate: day, employeeID: uid, jobId }) =>
      markHours({ pin, day, uid, jobs: jobId ? [jobId] : [], added: isFiled(before) ? undefined : id }),
    ),
  );
}

/** Where a work day stands in the list of its job. */
export async function correctJobs(pin: string, id: string, places: readonly Place[]): Promise<void> {
  if (places.length === 0) return;
  await settle(async () => {
    const stored = await readWorkDay(pin, id);
    return (await companyStands(pin)) && correctLists(pin, id, places, jobPlaces(stored));
  });
}

const readWorkDay = (pin: string, id: string) => readRecord<WorkDay>(`WorkDaysMaster/${pin}/${id}`).then(withLists);

export function jobPlaces(workDay: Version): Place[] {
  return isFiled(workDay) && workDay.jobId && isKey(workDay.jobId) ? [`${workDay.queryDate}/job/${workDay.jobId}`] : [];
}

export function isFiled(workDay: Version): workDay is WorkDay {
  return workDay !== null && isDay(workDay.queryDate) && isKey(workDay.employeeID);
}

const countedFields = (workDay: Version) =>
  workDay && [workDay.queryDate, workDay.employeeID, workDay.jobId ?? '', workDay.duration];

interface EmployeeDay {
  pin: string;
  day: string;
  uid: string;
  /** Where the employee may have hours that no longer stand. */
  jobs: readonly string[];
  /** The work day that is new there, where nothing else has changed. */
  added?: string;
}

/** Works out anew which work days somebody has on a day, and how many hours in all and by job. */
export const markHours = inTurns<EmployeeDay>(
  ({ pin, day, uid }) => `${pin}/${day}/${uid}`,
  async (items) => {
    if (await areMarked(items)) return;
    const jobs = new Set(items.flatMap((item) => item.jobs));
    await settle(() => correctHours(items[0], jobs));
  },
);

/** Whether the day was worked out since they were added. Else each of thousands would have all of them read again. */
async function areMarked(items: readonly [EmployeeDay, ...EmployeeDay[]]): Promise<boolean> {
  if (!items.every(({ added }) => added)) return false;
  const [{ pin, day, uid }] = items;
  const place = `RecordedDates/${pin}/${day}`;
  const [date, marked] = await Promise.all([readRecord(`${place}/date`), readMany<string>(`${place}/user/${uid}`)]);
  const ids = new Set(Object.values(marked ?? {}));
  return date !== null && items.every(({ added = '' }) => ids.has(added));
}

async function correctHours({ pin, day, uid }: EmployeeDay, jobs: ReadonlySet<string>): Promise<boolean> {
  if (!(await companyStands(pin))) return false;
  const workDays = await readWorkDaysOf(`WorkDays/${pin}/${uid}`, pin, { start: day, end: day });
  const { user, userTotals, jobTotals } = recordOf(workDays.filter(({ employeeID }) => employeeID === uid));
  const expected = new Map<string, unknown>([
    [`user/${uid}`, user?.[uid] ?? null],
    [`userTotals/${uid}`, userTotals?.[uid] ?? null],
  ]);
  for (const job of new Set([...jobs, ...Object.keys(jobTotals ?? {})])) {
    if (isKey(job)) expected.set(`jobTotals/${job}/${uid}`, jobTotals?.[job]?.[uid] ?? null);
  }
  const place = `RecordedDates/${pin}/${day}`;
  const isChanged = await alone(pin, day, async () => {
    const stored = await Promise.all([...expected.keys()].map((path) => readRecord(`${place}/${path}`)));
    const changes = [...expected].filter(([, value], index) => !isDeepStrictEqual(value, stored[index]));
    if (changes.length > 0) await database.ref(place).update(Object.fromEntries(changes));
    return changes.length > 0;
  });
  const isDated = await correctDate(pin, day, workDays.length > 0);
  return isChanged || isDated;
}

/** The ids and hours that a day's record holds of its work days. A member may have thousands on one day. */
export function recordOf(workDays: readonly WorkDay[]): Pick<RecordedDate, 'user' | 'userTotals' | 'jobTotals'> {
  const byPerson = (some: readonly WorkDay[]) => Object.fromEntries(groupBy(some, ({ employeeID }) => employeeID));
  const totalsOf = (some: readonly WorkDay[]) => mapValues(byPerson(some), addDurations);
  const withJob = workDays.filter(({ jobId }) => jobId);
  const byJob = Object.fromEntries(groupBy(withJob, ({ jobId }) => jobId ?? ''));
  return {
    user: mapValues(byPerson(workDays), (own) => own.map(({ id }) => id)),
    userTotals: totalsOf(workDays),
    jobTotals: mapValues(byJob, totalsOf),
  };
}

const addDurations = (workDays: readonly WorkDay[]) => ({
  duration: workDays.reduce((sum, { duration = 0 }) => sum + duration, 0),
});

/** The work days that an employee's or a job's index names in a range of days. */
export async function readWorkDaysOf(index: string, pin: string, { start, end }: DateRange): Promise<WorkDay[]> {
  const entries: unknown = (await database.ref(index).orderByChild('queryDate').startAt(start).endAt(end).get()).val();
  const workDays = await fewAtOnce(Object.keys(entries ?? {}), (id) => readWorkDay(pin, id));
  return workDays.filter(isFiled).filter(({ queryDate }) => queryDate >= start && queryDate <= end);
}

/** Everybody's work days in a range of days. */
export async function readWorkDays(pin: string, range: DateRange): Promise<WorkDay[]> {
  return Object.values((await readRange<WorkDay>(`WorkDaysMaster/${pin}`, range)) ?? {}).map(withLists);
}
