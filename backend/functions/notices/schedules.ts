import { addDays, dayOf, HOUR_MS, parseTime } from '@/domain/dates/dates';
import type { DateRange } from '@/domain/records/dateRange';
import type { Schedule } from '@/domain/records/schedule';
import { applyScheduleChanges, buildScheduleHourMin } from '@/domain/schedules/changes';
import { getScheduleDates } from '@/domain/schedules/scheduleDates';
import { comparePlans } from '@/domain/schedules/shiftNews';
import { arrayDiff } from '@/domain/utils/collections';
import { LONG_DAY } from '@/domain/workDays/limits';
import { readParts, readRecord } from '../companies/records';
import { isDay } from '../days/dayLists';
import { giveNotice } from '../outgoing/notices';
import { isKey } from '../shared/callers';
import { fewAtOnce } from '../shared/turns';
import { membersAmong } from './readers';
import { describeNews, type ShiftNotice } from './shiftTexts';

/** Tells people which shifts of their own a change of plans gives them, changes or takes away, as far as they are to come. */
export async function noticeSchedule(pin: string, before: Schedule | null, after: Schedule | null): Promise<void> {
  // What an edit splits off is told with the change of the schedule that it comes from.
  const edited = before ?? (after?.splitFrom ? null : after);
  if (!edited) return;
  // Marks of tasks come often, and split nothing off.
  const isMark = before?.updatedAt && after && after.basedOn === before.basedOn;
  const parts = before && !isMark ? Object.values(await readParts(pin, before.id)) : [];
  // A later edit may have changed what this one has split off.
  const isMade = ({ basedOn, updatedAt = 0 }: Schedule) =>
    basedOn === before?.updatedAt || updatedAt > (after?.updatedAt ?? Infinity);
  const made = [after ?? [], parts.filter(isMade)].flat().filter(isDated);
  const old = before && isDated(before) ? [before] : [];
  const since = findFirstDay([...old, ...made], edited);
  const { people, range, newsBeside } = comparePlans({ before: old, after: made, since });
  if (people.length === 0) return;

  // What is new comes in addition.
  const others = before ? await readOthers(pin, people, range, [before, ...made]) : [];
  const newsOf = newsBeside(others);
  const jobs = await readJobNames(pin, [...made, ...others]);
  const notices = new Map<string, { notice: ShiftNotice; readers: string[] }>();
  for (const uid of await membersAmong(pin, people, made[0]?.submittedBy)) {
    const notice = describeNews(newsOf(uid), jobs);
    if (!notice) continue;
    const key = JSON.stringify(notice);
    const known = notices.get(key);
    if (known) known.readers.push(uid);
    else notices.set(key, { notice, readers: [uid] });
  }
  for (const { notice, readers } of notices.values()) {
    const key = `sched-${edited.id}-${after?.updatedAt ?? 'all'}-${readers[0]}`;
    await giveNotice(key, { company: pin, ...notice }, readers);
  }
}

/** The rules take one without an end, which stands on no day. */
const isDated = ({ startDate, endDate }: Schedule) => isDay(startDate) && isDay(endDate);

/** The plans by which people work on these days beside the known ones. */
async function readOthers(
  pin: string,
  people: readonly string[],
  { start, end }: DateRange,
  known: readonly Schedule[],
): Promise<Schedule[]> {
  const days = getScheduleDates({ startDate: start, endDate: end, weekDays: [0, 1, 2, 3, 4, 5, 6] });
  const ids = await fewAtOnce(days, async (day) => {
    const lists = await readRecord<Record<string, string[]>>(`RecordedDates/${pin}/${day}/schedule/user`);
    return people.flatMap((uid) => Object.values(lists?.[uid] ?? {}));
  });
  const schedules = await fewAtOnce([...new Set(ids.flat())], (id) => readRecord<Schedule>(`Schedules/${pin}/${id}`));
  const others = schedules.filter((schedule) => schedule !== null).filter(isDated);
  return arrayDiff(others, known, ({ id }) => id);
}

async function readJobNames(pin: string, schedules: readonly Schedule[]): Promise<Map<string, string>> {
  const ids = [...new Set(schedules.map(({ jobId }) => jobId))].filter((id) => id && isKey(id));
  const names = await fewAtOnce(ids, (id) => readRecord<string>(`Jobs/${pin}/${id}/name`));
  return new Map(ids.map((id, index) => [id, names[index] ?? '']));
}

/**
 * The first day with a shift that is not over, before the change or after it, by the clock of whoever made the schedule. A night
 * goes on after midnight.
 */
function findFirstDay(schedules: readonly Schedule[], { startTime }: Schedule): string {
  const now = { ms: Date.now(), offset: parseTime(startTime)?.offset ?? 0 };
  const [today, hour] = [dayOf(now), buildScheduleHourMin(now) ?? 0];
  const yesterday = addDays(today, -1);
  const isLeft = (day: string, passed: number) =>
    schedules.some(
      (schedule) => getScheduleDates(schedule).includes(day) && endHour(applyScheduleChanges(schedule, day)) > passed,
    );
  if (isLeft(yesterday, hour + 24)) return yesterday;
  return isLeft(today, hour) ? today : addDays(today, 1);
}

/** From the midnight before it starts. One without an end may last for a long day. */
function endHour({ startTime, endTime }: Schedule): number {
  const start = buildScheduleHourMin(startTime) ?? 0;
  const end = buildScheduleHourMin(endTime) ?? start + LONG_DAY / HOUR_MS;
  return end > start ? end : end + 24;
}
