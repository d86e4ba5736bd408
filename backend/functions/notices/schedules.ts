import { LinkMessageTypes } from '@/domain/constants';
import { dayjs, dayOf, parseTime, wallClock } from '@/domain/dates/dates';
import type { Schedule } from '@/domain/records/schedule';
import { readParts, readRecord } from '../companies/records';
import { datesOf } from '../days/scheduleMarks';
import { giveNotice } from '../outgoing/notices';
import { membersAmong } from './readers';

/** Tells people of new plans and of changes that they must know. Single days taken out, marks and past days tell nothing. */
export async function noticeSchedule(pin: string, before: Schedule | null, after: Schedule | null): Promise<void> {
  await noticeTakenOff(pin, before, after);
  if (!after) return;
  const today = todayOf(after);
  const days = datesOf(after).filter((day) => day >= today);
  const [date] = days;
  if (!date || (before && !isChanged(before, after, days))) return;
  const readers = await membersAmong(pin, Object.values(after.employeeIds ?? {}), after.submittedBy);
  const isNew = !before && !after.splitFrom;
  const notice = {
    company: pin,
    title: isNew ? 'New schedule' : 'Schedule changed',
    body: describe(after, days),
    data: {
      type: isNew ? LinkMessageTypes.scheduleCreated : LinkMessageTypes.scheduleUpdated,
      scheduleId: after.id,
      date,
    },
  };
  await giveNotice(`sched-${after.id}-${after.updatedAt ?? 0}`, notice, readers);
}

async function noticeTakenOff(pin: string, before: Schedule | null, after: Schedule | null): Promise<void> {
  const splitFrom = after?.splitFrom;
  const old = before ?? (splitFrom ? await readRecord<Schedule>(`Schedules/${pin}/${splitFrom}`) : null);
  if (!old) return;
  // A part that was split off has its days from there, unless it was moved.
  const given = new Set(Object.values(old.deletedDates ?? {}));
  const lost = before || !after ? datesOf(old) : datesOf(after).filter((day) => day > old.endDate || given.has(day));
  const days = lost.filter((day) => day >= todayOf(old));
  const [date] = days;
  if (!date) return;
  const standing = after ? [after] : await readHeirs(pin, old.id, days);
  const staying = new Set(standing.flatMap(({ employeeIds }) => Object.values(employeeIds ?? {})));
  const people = Object.values(old.employeeIds ?? {}).filter((uid) => !staying.has(uid));
  if (people.length === 0) return;
  const notice = {
    company: pin,
    title: 'Schedule changed',
    body: `You no longer work ${describe(old, days)}`,
    data: { type: LinkMessageTypes.scheduleUpdated, date },
  };
  const key = after ? `${after.id}-${after.updatedAt ?? 0}` : `${old.id}-all`;
  await giveNotice(`sched-off-${key}`, notice, await membersAmong(pin, people, standing[0]?.submittedBy));
}

/** An edit of the last days of a series deletes it, and puts a schedule of its own in their place. */
async function readHeirs(pin: string, id: string, days: readonly string[]): Promise<Schedule[]> {
  return Object.values(await readParts(pin, id)).filter((part) => datesOf(part).some((day) => days.includes(day)));
}

function isChanged(before: Schedule, after: Schedule, days: readonly string[]): boolean {
  const known = new Set(datesOf(before));
  return contentOf(before) !== contentOf(after) || days.some((day) => !known.has(day));
}

/** People, times, place and texts, but not who has done what. */
function contentOf({ employeeIds, startHourMin, endHourMin, jobId, address, instructions }: Schedule): string {
  const people = Object.values(employeeIds ?? {}).toSorted();
  const texts = Object.values(instructions ?? {}).map(({ id, text }) => [id, text]);
  return JSON.stringify([people, startHourMin, endHourMin ?? null, jobId || '', address || '', texts]);
}

/** By the clock of whoever made the schedule. */
function todayOf({ startTime }: Schedule): string {
  const time = parseTime(startTime);
  return time ? dayOf({ ...time, ms: Date.now() }) : new Date().toISOString().slice(0, 10);
}

function describe({ startTime }: Schedule, days: readonly string[]): string {
  const [first, last] = [days[0], days.at(-1)].map((day) => dayjs(day).format('ll'));
  const time = parseTime(startTime);
  const start = time ? ` at ${wallClock(time).format('LT')}` : '';
  return first === last ? `${first}${start}` : `${first} to ${last}${start}`;
}
