import { dateRangeIteration, toPortions } from '@/domain/utils/collections';
import type { DateRange } from '@/domain/records/dateRange';
import type { WorkDay } from '@/domain/records/workDay';
import { companyStands } from '../days/dayLists';
import { readWorkDays } from '../days/workDayMarks';
import { database } from '../shared/firebase';

// One clock-in must not make the server read a whole month again, so the days that were read last stay in memory. Each
// has a stamp in the database that changes with its work days.

interface HeldDay {
  stamp: number | undefined;
  workDays: WorkDay[];
}

/** By company and day, the day used last at the end. */
const held = new Map<string, HeldDay>();
/** About two months of a company of 200 people, or 15 MB. */
const MOST_WORK_DAYS = 10_000;
/** Others wait while a large answer is read. */
const DAYS_AT_ONCE = 7;

type Stamps = Partial<Record<string, number>>;

const stampsOf = (pin: string) => database.ref(`WorkDayStamps/${pin}`);

/** To be called after every change of a work day, before its totals are worked out anew. */
export async function stampDays(pin: string, days: readonly string[]): Promise<void> {
  if (days.length === 0 || !(await companyStands(pin))) return;
  // Two changes within a millisecond must not look like one.
  await stampsOf(pin).update(Object.fromEntries(days.map((day) => [day, Date.now() + Math.random()])));
}

export async function readHeldWorkDays(pin: string, { start, end }: DateRange): Promise<WorkDay[]> {
  // First the stamps: work days that change in between are read again the next time.
  const stamps: Stamps | null = (await stampsOf(pin).orderByKey().startAt(start).endAt(end).get()).val();
  const days: string[] = [];
  dateRangeIteration({ start, end }, (day) => days.push(day));
  const found: WorkDay[] = [];
  for (const some of toPortions(days, DAYS_AT_ONCE)) found.push(...(await readSome(pin, some, stamps ?? {})));
  dropOldest();
  return found;
}

async function readSome(pin: string, days: readonly string[], stamps: Stamps): Promise<WorkDay[]> {
  const entries = new Map<string, HeldDay>();
  for (const day of days) {
    const entry = held.get(`${pin}/${day}`);
    if (entry && entry.stamp === stamps[day]) entries.set(day, entry);
  }
  const missing = days.filter((day) => !entries.has(day));
  const [start, end] = [missing[0], missing.at(-1)];
  const read = start && end ? await readWorkDays(pin, { start, end }) : [];
  for (const day of missing) {
    const workDays = read.filter(({ queryDate }) => queryDate === day).map(withoutEvidence);
    entries.set(day, { stamp: stamps[day], workDays });
  }
  for (const [day, entry] of entries) {
    held.delete(`${pin}/${day}`);
    held.set(`${pin}/${day}`, entry);
  }
  return [...entries.values()].flatMap(({ workDays }) => workDays);
}

/** Most of a record says where and by whom it was made, which counts for nothing here. */
const EVIDENCE = [
  'startPosition',
  'endPosition',
  'startLocation',
  'endLocation',
  'clockInPhoto',
  'clockOutPhoto',
  'notes',
  'editHistory',
] as const satisfies (keyof WorkDay)[];

function withoutEvidence(workDay: WorkDay): WorkDay {
  for (const field of EVIDENCE) delete workDay[field];
  return workDay;
}

function dropOldest(): void {
  let count = [...held.values()].reduce((sum, { workDays }) => sum + workDays.length + 1, 0);
  for (const [key, { workDays }] of held) {
    if (count <= MOST_WORK_DAYS) return;
    held.delete(key);
    count -= workDays.length + 1;
  }
}
