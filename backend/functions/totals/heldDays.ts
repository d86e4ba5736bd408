import { dateRangeIteration, toPortions } from '@/domain/collections';
import type { DateRange } from '@/domain/records/dateRange';
import type { WorkDay } from '@/domain/records/workDay';
import { companyStands } from '../days/dayLists';
import { readWorkDays } from '../days/workDayMarks';
import { database } from '../firebase';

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
/** In parts, since others wait while a large answer is read. */
const AT_ONCE = 4;

const stampsOf = (pin: string) => database.ref(`WorkDayStamps/${pin}`);

/** To be called after every change of a work day, before its totals are worked out anew. */
export async function stampDays(pin: string, days: readonly string[]): Promise<void> {
  if (days.length === 0 || !(await companyStands(pin))) return;
  // Two changes within a millisecond must not look like one.
  await stampsOf(pin).update(Object.fromEntries(days.map((day) => [day, Date.now() + Math.random()])));
}

export async function readHeldWorkDays(pin: string, { start, end }: DateRange): Promise<WorkDay[]> {
  // First the stamps: work days that change in between are read again the next time.
  const stamps: Record<string, number> | null = (
    await stampsOf(pin).orderByKey().startAt(start).endAt(end).get()
  ).val();
  const days: string[] = [];
  dateRangeIteration({ start, end }, (day) => days.push(day));
  const found: WorkDay[] = [];
  for (const some of toPortions(days, AT_ONCE)) {
    found.push(...(await Promise.all(some.map((day) => readDay(pin, day, stamps?.[day])))).flat());
  }
  dropOldest();
  return found;
}

async function readDay(pin: string, day: string, stamp: number | undefined): Promise<WorkDay[]> {
  const key = `${pin}/${day}`;
  let entry = held.get(key);
  if (!entry || entry.stamp !== stamp) {
    entry = { stamp, workDays: (await readWorkDays(pin, { start: day, end: day })).map(withoutEvidence) };
  }
  held.delete(key);
  held.set(key, entry);
  return entry.workDays;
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
