import { LinkMessageTypes } from '@/domain/constants';
import { dayjs, dayOf, parseTime, wallClock } from '@/domain/dates/dates';
import type { Schedule } from '@/domain/records/schedule';
import { readParts } from '../companies/records';
import { datesOf } from '../days/scheduleMarks';
import { giveNotice } from '../outgoing/notices';
import { membersAmong } from './readers';

/** Tells people of new plans and of changes that they must know. Single days taken out, marks and past days tell nothing. */
export async function noticeSchedule(pin: string, before: Schedule | null, after: Schedule | null): Promise<void> {
  const loss = await findLoss(pin, before, after);
  if (before) await noticeTakenOff(pin, before, after, loss);
  const days = comingDays(after);
  const [date] = days;
  if (!after || !date || (before && !isChanged(before, after, loss))) return;
  const readers = await membersAmong(pin, peopleOf(after), after.submittedBy);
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

interface Loss {
  /** Coming ones that a schedule has no more. */
  days: string[];
  /** What the same edit has put in their place: these tell their people themselves. */
  heirs: Schedule[];
}

async function findLoss(pin: string, before: Schedule | null, after: Schedule | null): Promise<Loss> {
  const kept = new Set(datesOf(after));
  const days = comingDays(before).filter((day) => !kept.has(day));
  if (!before || days.length === 0) return { days, heirs: [] };
  const parts = Object.values(await readParts(pin, before.id));
  const heirs = parts.filter(({ basedOn }) => basedOn === before.updatedAt);
  // On some days an earlier edit may have put another one beside it.
  const others = parts.filter((part) => !heirs.includes(part)).flatMap(datesOf);
  const untold = new Set([...others, ...(heirs.length > 0 ? [] : Object.values(after?.deletedDates ?? {}))]);
  return { days: days.filter((day) => !untold.has(day)), heirs };
}

async function noticeTakenOff(
  pin: string,
  before: Schedule,
  after: Schedule | null,
  { days: lost, heirs }: Loss,
): Promise<void> {
  const standing = (heirs.length > 0 ? heirs : [after]).filter((schedule) => comingDays(schedule).length > 0);
  const days = standing.includes(after) ? comingDays(before) : lost;
  const [date] = days;
  const staying = new Set(standing.flatMap(peopleOf));
  const people = peopleOf(before).filter((uid) => !staying.has(uid));
  if (!date || people.length === 0) return;
  // Another plan may have them work on days in between.
  const shifts = days.length > 1 ? `${days.length} of your shifts from ` : '';
  const notice = {
    company: pin,
    title: 'Schedule changed',
    body: `You no longer work ${shifts}${describe(before, days)}`,
    data: { type: LinkMessageTypes.scheduleUpdated, date },
  };
  const key = after ? `${after.id}-${after.updatedAt ?? 0}` : `${before.id}-all`;
  const actor = after?.submittedBy ?? heirs[0]?.submittedBy;
  await giveNotice(`sched-off-${key}`, notice, await membersAmong(pin, people, actor));
}

function isChanged(before: Schedule, after: Schedule, { days: lost, heirs }: Loss): boolean {
  const known = new Set(datesOf(before));
  const isShortened = lost.length > 0 && heirs.length === 0;
  return isShortened || contentOf(before) !== contentOf(after) || comingDays(after).some((day) => !known.has(day));
}

const peopleOf = (schedule: Schedule | null) => Object.values(schedule?.employeeIds ?? {});

function comingDays(schedule: Schedule | null): string[] {
  const today = schedule ? todayOf(schedule) : '';
  return datesOf(schedule).filter((day) => day >= today);
}

/** People, times, place and tasks, but not who has done what. */
function contentOf({ employeeIds, startHourMin, endHourMin, jobId, address, instructions }: Schedule): string {
  const people = Object.values(employeeIds ?? {}).toSorted();
  const tasks = Object.values(instructions ?? {}).map(({ id, text, media, assignedEmployees }) => {
    const pictures = [media ?? []].flat().map((picture) => picture.id);
    return [id, text, pictures, Object.values(assignedEmployees ?? {}).toSorted()];
  });
  return JSON.stringify([people, startHourMin, endHourMin ?? null, jobId || '', address || '', tasks]);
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
