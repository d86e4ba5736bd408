import type { Schedule } from '@/domain/records/schedule';
import { applyScheduleChanges } from '@/domain/schedules/changes';
import { getScheduleDates } from '@/domain/schedules/scheduleDates';
import { createPlaces } from '@/domain/utils/rota';
import { isKey } from '../shared/callers';
import { readRecord } from '../companies/records';
import { database } from '../shared/firebase';
import { fewAtOnce, inTurns, settle } from '../shared/turns';
import { changedPlaces, companyStands, correctLists, isDay, type Place } from './dayLists';

interface Change {
  pin: string;
  id: string;
  days: readonly string[];
  places: readonly Place[];
}

/** Everybody else's requests wait behind those of a long schedule that are on their way. */
const inPlace = createPlaces(2);
const MANY_PLACES = 1000;

/** The days under which a schedule is found, and what these days know of it. The versions only tell where to look. */
export function markSchedule(pin: string, id: string, before: Schedule | null, after: Schedule | null): Promise<void> {
  const mark = () => {
    const days = [...datesOf(before), ...datesOf(after)];
    return correctSchedule({ pin, id, days, places: changedPlaces(schedulePlaces(before), schedulePlaces(after)) });
  };
  return isLong(before) || isLong(after) ? inPlace(pin, mark) : mark();
}

const isLong = (schedule: Schedule | null) =>
  datesOf(schedule).length * Object.keys(schedule?.employeeIds ?? {}).length > MANY_PLACES;

export const correctSchedule = inTurns<Change>(
  ({ pin, id }) => `${pin}/${id}`,
  (items) => {
    const [{ pin, id }] = items;
    const days = [...new Set(items.flatMap((item) => item.days))];
    const places = [...new Set(items.flatMap((item) => item.places))];
    return settle(async () => {
      if (!(await companyStands(pin))) return false;
      const stored = await readRecord<Schedule>(`Schedules/${pin}/${id}`);
      const isMoved = await fileSchedule(pin, id, stored, days);
      return (await correctLists(pin, id, places, schedulePlaces(stored))) || isMoved;
    });
  },
);

/** A device reads a schedule again when the value under its day is newer than the copy that it holds. */
async function fileSchedule(
  pin: string,
  id: string,
  stored: Schedule | null,
  days: readonly string[],
): Promise<boolean> {
  const standing = new Set(datesOf(stored));
  const entries = await fewAtOnce(days, (day) => readRecord<number>(`ScheduleDates/${pin}/${day}/${id}`));
  const changes = days.flatMap((day, index) => {
    const expected = standing.has(day) ? (stored?.updatedAt ?? 0) : null;
    return entries[index] === expected ? [] : [[`${day}/${id}`, expected] as const];
  });
  if (changes.length > 0) await database.ref(`ScheduleDates/${pin}`).update(Object.fromEntries(changes));
  return changes.length > 0;
}

export const datesOf = (schedule: Schedule | null) =>
  schedule && isDay(schedule.startDate) && isDay(schedule.endDate) ? getScheduleDates(schedule).filter(isDay) : [];

/** Three months of 200 people, or two years of 25. Later days still list the schedule, but show no mark for it. */
const MOST_PLACES = 20_000;

export function schedulePlaces(schedule: Schedule | null): Place[] {
  if (!schedule) return [];
  const places: Place[] = [];
  for (const day of datesOf(schedule)) {
    if (places.length >= MOST_PLACES) break;
    const { employeeIds, jobId } = applyScheduleChanges(schedule, day);
    places.push(
      ...Object.values(employeeIds ?? [])
        .filter(isKey)
        .map((uid) => `${day}/schedule/user/${uid}`),
    );
    if (jobId && isKey(jobId)) places.push(`${day}/schedule/job/${jobId}`);
  }
  return places;
}
