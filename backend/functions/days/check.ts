import { isDeepStrictEqual } from 'node:util';
import type { DateRange } from '@/domain/records/dateRange';
import type { RecordedDate } from '@/domain/records/recordedDate';
import type { Schedule } from '@/domain/records/schedule';
import type { WorkDay } from '@/domain/records/workDay';
import { groupBy } from '@/domain/utils/collections';
import { readRecord } from '../companies/records';
import { database } from '../shared/firebase';
import { changedPlaces, type Place } from './dayLists';
import { correctLeave, leavePlaces, readLeave } from './leaveMarks';
import { correctSchedule, datesOf, schedulePlaces } from './scheduleMarks';
import { correctJobs, isFiled, jobPlaces, markHours, readWorkDays, recordOf } from './workDayMarks';

type Days<Value> = Record<string, Value>;

/**
 * Works out anew what the days of a range should know, and has everything that differs corrected in the usual way, since
 * people go on working meanwhile. Returns the days that were wrong.
 */
export async function checkDays(pin: string, range: DateRange): Promise<string[]> {
  const [records, dates, workDays, schedules, requests] = await Promise.all([
    readDays<RecordedDate>(`RecordedDates/${pin}`, range),
    readDays<Record<string, number>>(`ScheduleDates/${pin}`, range),
    readWorkDays(pin, range),
    readRecord<Record<string, Schedule>>(`Schedules/${pin}`),
    readLeave(pin, range),
  ]);
  const plans = Object.entries(schedules ?? {});
  const expected = [
    ...workDays.flatMap((workDay) => filed(workDay.id, jobPlaces(workDay))),
    ...plans.flatMap(([id, schedule]) => filed(id, schedulePlaces(schedule))),
    ...requests.flatMap((request) => filed(request.id, leavePlaces(request))),
  ];
  const isInRange = (text: string) => dayOf(text) >= range.start && dayOf(text) <= range.end;
  const places = byId(changedPlaces(expected, Object.entries(records).flatMap(placesIn)).filter(isInRange));
  const standing = plans.flatMap(([id, plan]) => datesOf(plan).map((day) => `${day}/${plan.updatedAt ?? 0} ${id}`));
  const held = Object.entries(dates).flatMap(([day, ids]) =>
    Object.entries(ids).map(([id, at]) => `${day}/${at} ${id}`),
  );
  const moved = byId(changedPlaces(standing, held).filter(isInRange));
  const hours = findWrongHours(records, workDays);

  for (const [id, wrong] of places) {
    const of = (kind: string) => wrong.filter((place) => place.split('/')[1] === kind);
    await correctJobs(pin, id, of('job'));
    await correctLeave(pin, id, of('timeOff'));
  }
  for (const id of new Set([...places.keys(), ...moved.keys()])) {
    const wrong = (places.get(id) ?? []).filter((place) => place.split('/')[1] === 'schedule');
    const days = (moved.get(id) ?? []).map(dayOf);
    if (wrong.length + days.length > 0) await correctSchedule({ pin, id, days, places: wrong });
  }
  for (const { day, uid, jobs } of hours) await markHours({ pin, day, uid, jobs });
  const all = [...places.values(), ...moved.values()].flat().map(dayOf);
  return [...new Set([...all, ...hours.map(({ day }) => day)])].toSorted();
}

const dayOf = (place: Place) => place.slice(0, 10);

async function readDays<Value>(path: string, { start, end }: DateRange): Promise<Days<Value>> {
  return (await database.ref(path).orderByKey().startAt(start).endAt(end).get()).val() ?? {};
}

/** A place and the id that stands there, as one text to compare. */
const filed = (id: string, places: readonly Place[]) => places.map((place) => `${place} ${id}`);

function byId(texts: readonly string[]): Map<string, Place[]> {
  const places = new Map<string, Place[]>();
  for (const text of texts) {
    const [place = '', id = ''] = text.split(' ');
    places.set(id, [...(places.get(id) ?? []), place]);
  }
  return places;
}

function placesIn([day, { job, schedule, timeOff }]: [string, RecordedDate]): string[] {
  const lists: [kind: string, lists: Record<string, unknown[]> | undefined][] = [
    ['job', job],
    ['schedule/user', schedule?.user],
    ['schedule/job', schedule?.job],
    ['timeOff', timeOff],
  ];
  return lists.flatMap(([kind, entries]) =>
    Object.entries(entries ?? {}).flatMap(([key, ids]) => ids.map((id) => `${day}/${kind}/${key} ${String(id)}`)),
  );
}

function findWrongHours(records: Days<RecordedDate>, workDays: readonly WorkDay[]) {
  const days = groupBy(workDays.filter(isFiled), ({ queryDate }) => queryDate);
  return [...new Set([...days.keys(), ...Object.keys(records)])].flatMap((day) => {
    const [stored, expected] = [records[day] ?? {}, recordOf(days.get(day) ?? [])];
    const jobs = Object.keys({ ...stored.jobTotals, ...expected.jobTotals });
    const hoursOf = ({ user, userTotals, jobTotals }: RecordedDate, uid: string) => [
      user?.[uid]?.toSorted(),
      userTotals?.[uid],
      jobs.map((job) => jobTotals?.[job]?.[uid]),
    ];
    return Object.keys({ ...stored.user, ...stored.userTotals, ...expected.user })
      .filter((uid) => !isDeepStrictEqual(hoursOf(stored, uid), hoursOf(expected, uid)))
      .map((uid) => ({ day, uid, jobs }));
  });
}
