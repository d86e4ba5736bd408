import { LinkMessageTypes } from '@/domain/constants';
import { dayjs, daysBetween, parseTime, wallClock, weekdayOf } from '@/domain/dates/dates';
import type { Schedule } from '@/domain/records/schedule';
import { getScheduleDates } from '@/domain/schedules/scheduleDates';
import { isSameWork, type ShiftNews } from '@/domain/schedules/shiftNews';
import { arrayDiff, removeDuplicates } from '@/domain/utils/collections';
import { shorten } from './shorten';

/** Only single days that differ from their series, or many other shifts on these days, bring that many. */
const MOST_LINES = 5;
const MOST_EXCEPTIONS = 3;
const EXCEPTIONS_LENGTH = 120;
const WEEK_DAYS = ['Sun', 'Mon', 'Tue', 'Wed', 'Thu', 'Fri', 'Sat'];

export interface ShiftNotice {
  title: string;
  body: string;
  data: { type: LinkMessageTypes; date: string; scheduleId?: string };
}

/** Says when and where somebody works from now on, and which shifts are gone; null when all is as it was. */
export function describeNews(
  { gained, changed, retasked, lost, beside, plan }: ShiftNews,
  jobs: ReadonlyMap<string, string>,
): ShiftNotice | null {
  const now = [...gained, ...changed, ...retasked];
  const isNew = now.length + lost.size === gained.size;
  const describe = ([schedule, days]: [Schedule, string[]]) => describeShifts(schedule, days, plan, jobs);
  const lines = [
    ...[...gained, ...changed].map(describe),
    ...[...retasked].map((shifts) => `Tasks changed: ${describe(shifts)}`),
    ...[...lost].map(([schedule, days]) => `You no longer work ${describeLoss(schedule, days, plan)}`),
    // A changed shift could be taken for another one of the day.
    ...(isNew ? [] : [...beside].map(describe)),
  ];
  const [first] = (now.length > 0 ? now : [...lost]).toSorted(([, [a = '']], [, [b = '']]) => (a < b ? -1 : 1));
  if (!first) return null;
  const [{ id }, [date = '']] = first;
  const type = isNew ? LinkMessageTypes.scheduleCreated : LinkMessageTypes.scheduleUpdated;
  return {
    title: isNew ? 'New schedule' : 'Schedule changed',
    body: (lines.length > MOST_LINES ? [...lines.slice(0, MOST_LINES), '…'] : lines).map(shorten).join('\n'),
    // One that is theirs no more does not open.
    data: { type, date, ...(now.length > 0 && { scheduleId: id }) },
  };
}

type Plan = ShiftNews['plan'];

function describeShifts(
  schedule: Schedule,
  days: readonly string[],
  plan: Plan,
  jobs: ReadonlyMap<string, string>,
): string {
  const { weekDays, between } = findPattern(days);
  const placesOf = ({ jobId, address }: Schedule) => removeDuplicates([jobs.get(jobId), address]);
  const places = placesOf(schedule);
  const describeOther = (other: Schedule) =>
    [describeHours(other), ...arrayDiff(placesOf(other), places).slice(0, 1)].join(', ');
  const describeBriefly = (other: Schedule) =>
    `${describeHours(other)}${arrayDiff(placesOf(other), places).length > 0 ? ' elsewhere' : ''}`;
  const differing = between.filter((day) => !plan.get(day)?.some((other) => isSameWork(schedule, other)));
  const isMany = differing.length > MOST_EXCEPTIONS;
  // The count tells of free days, but not who would come at the wrong time.
  const named = isMany ? differing.filter((day) => plan.has(day)) : differing;
  const describeDay = (describe: (other: Schedule) => string) => (day: string) => {
    const shifts = plan.get(day);
    return shifts ? `${shortDay(day)}: ${shifts.map(describe).join(' and ')}` : `not ${shortDay(day)}`;
  };
  const exceptions = nameOrCount(named, `${named.length} days differ`, [
    describeDay(describeOther),
    describeDay(describeBriefly),
  ]);
  // Without the count, two nights in a row would read like a single one.
  const isCounted = isMany || (days.length > 1 && weekDays.length === 0);
  const count = isCounted ? `${days.length} shifts from ` : '';
  return `${count}${describeDays(days, weekDays, exceptions)}${[describeTime(schedule), ...places].join(', ')}`;
}

function describeLoss(schedule: Schedule, days: readonly string[], plan: Plan): string {
  const { weekDays, between } = findPattern(days);
  // What they also work on the lost days is another shift, and stays.
  const others = new Set(days.flatMap((day) => plan.get(day) ?? []).map(({ id }) => id));
  const keptOn = (day: string) => (plan.get(day) ?? []).filter(({ id }) => !others.has(id));
  const stays = between.filter((day) => keptOn(day).length > 0);
  const kept = nameOrCount(stays, `still ${stays.length} of these days`, [
    (day) => `still ${shortDay(day)}: ${keptOn(day).map(describeHours).join(' and ')}`,
  ]);
  const count = days.length > 1 ? `${days.length} of your shifts from ` : '';
  return `${count}${describeDays(days, weekDays, kept)}${describeTime({ ...schedule, endTime: null })}`;
}

/** As the first of the ways that leaves room for what has changed, which stands behind them. */
function nameOrCount(days: readonly string[], count: string, ways: ((day: string) => string)[]): string[] {
  if (days.length > MOST_EXCEPTIONS) return [count];
  return ways.map((name) => days.map(name)).find((names) => names.join(', ').length <= EXCEPTIONS_LENGTH) ?? [count];
}

/** On which week days the days fall, unless that is all of them, and which others in between do so, too. */
function findPattern(days: readonly string[]): { weekDays: string[]; between: string[] } {
  const [startDate = '', endDate = ''] = [days[0], days.at(-1)];
  if (daysBetween(startDate, endDate) === days.length - 1) return { weekDays: [], between: [] };
  const weekDays = [...new Set(days.map(weekdayOf))].toSorted((a, b) => a - b);
  const between = arrayDiff(getScheduleDates({ startDate, endDate, weekDays }), days);
  return { weekDays: nameWeekDays(weekDays), between };
}

function nameWeekDays(weekDays: readonly number[]): string[] {
  const names = weekDays.map((weekDay) => WEEK_DAYS[weekDay] ?? '');
  const isRow = names.length > 2 && (weekDays.at(-1) ?? 0) - (weekDays[0] ?? 0) === names.length - 1;
  if (names.length === WEEK_DAYS.length) return [];
  return isRow ? [`${names[0]} to ${names.at(-1)}`] : names;
}

function describeDays(days: readonly string[], weekDays: readonly string[], exceptions: readonly string[]): string {
  const [first, last] = [days[0], days.at(-1)].map((day) => dayjs(day).format('ll'));
  const range = first === last ? first : `${first} to ${last}`;
  const details = [...weekDays, ...exceptions];
  return details.length > 0 ? `${range} (${details.join(', ')})` : `${range}`;
}

const shortDay = (day: string) => dayjs(day).format('MMM D');

function describeTime(schedule: Schedule): string {
  const hours = describeHours(schedule);
  if (!hours) return '';
  return schedule.endTime ? `, ${hours}` : ` at ${hours}`;
}

const describeHours = ({ startTime, endTime }: Schedule): string =>
  [startTime, endTime]
    .flatMap((text) => parseTime(text) ?? [])
    .map((time) => wallClock(time).format('LT'))
    .join(' - ');
