import { HOUR_MS, instantOf, MINUTE_MS, type OffsetTime, parseTime, startOfMinute, toDay } from '@/domain/dates/dates';
import { assignBreaks, toMinutes } from '@/domain/pay/breakShares';
import { changedFields } from '@/domain/utils/mergeChanges';
import type { Company } from '@/domain/records/company';
import type { TaskHistoryEntry } from '@/domain/records/task';
import type { WorkDay, WorkDayBreak } from '@/domain/records/workDay';
import { getMomentTime, LONGEST_CLOCK, toRecordTime } from '@/domain/workDays/clockTime';
import { getLunchTimeFromBreaks } from '@/domain/workDays/durations';
import { breakLength } from '@/domain/workDays/lunchTimer';
import { splitTaskRuns } from '@/domain/workDays/overnightTasks';
import { coverClock, typedAt } from '@/domain/workDays/typedHours';
import { began, ended, keepClockOut, mergeClockIns, ranTogether, startOf } from '../operations/mergeClockIns';
import { mergeBreaksOfClocks, minutesOf } from '../operations/mergeBreaks';
import { endBreak, settle } from '../operations/mergeWorkDay';
import { joinStored, type ShiftEdit } from '../operations/workDayApi';

// Somebody clocks in without a connection, and again on another device, or has an admin do it: both clocks count the same
// hours. Whoever clocks in twice within a short time means one shift. Otherwise each clock counts until the next one begins.
// Hours that somebody has typed because a clock had not arrived yet stand for what that has counted of the same time.

/** So far the clocks of two devices may differ. */
export const CLOCKS_DIFFER = 10 * MINUTE_MS;
const SAME_CLOCK_IN = HOUR_MS;
/** So far rounding to quarter hours moves a time, of which it takes whole minutes. */
const MOST_ROUNDED = 8 * MINUTE_MS;
/** Typed hours that differ from their clock by less correct it. */
const CORRECTION = HOUR_MS;
/** A clock that has run for longer was forgotten: it does not go on after typed hours, and its end puts nobody at work. */
export const LONGEST_SHIFT = 16 * HOUR_MS;

export interface StoredShift {
  shift: WorkDay;
  /** Two when it was split. */
  records: WorkDay[];
}

/** Whether an arriving clock has hours in common with a stored shift. Those without times stand for the whole day. */
export const sharesHours = (arriving: WorkDay, shift: WorkDay) => !startOf(shift) || ranTogether(arriving, shift);

/** Whether an arriving clock is part of a stored one: begun at the same time, or before anybody had clocked out of that. */
export function isSameShift(arriving: WorkDay, { shift, records }: StoredShift): boolean {
  if (isTyped(shift)) return true;
  if (isFollowing(shift, arriving) || isFollowing(arriving, shift)) return false;
  const [start, otherStart] = [began(arriving), began(shift)];
  const isWithin = otherStart <= start && !shift.startDate;
  return isWithin || (Math.abs(start - otherStart) < SAME_CLOCK_IN && !isPaid(records));
}

/** Whether the hours that somebody has typed stand for all of an arriving clock. */
export function isSetByHand(clock: WorkDay, shifts: readonly WorkDay[]): boolean {
  const typed = shifts.filter(isTyped).map((shift) => {
    const [start, end] = coveredBy(shift, clock);
    return { start, end, typedAt: typedAt(shift) };
  });
  return coverClock({ start: began(clock), end: ended(clock) }, typed);
}

/** What an arriving clock has counted beside hours that were typed for it: after them, then before them. */
export function findRests({ edited, unlistedBreaks = [] }: ShiftEdit, typed: WorkDay): WorkDay[] {
  const [start, end] = coveredBy(typed, edited);
  const now = Date.now();
  const isForgotten = now - began(edited) > LONGEST_SHIFT;
  const isBeside = startOf(typed) && (isFollowing(typed, edited) || isFollowing(edited, typed));
  const shortest = isBeside ? MINUTE_MS : CORRECTION;
  const isLeft = (rest: WorkDay) =>
    rest.startDate ? !isForgotten && began(rest) <= now : ended(rest) - began(rest) >= shortest;
  // Minutes that were entered with the clock-out are in the typed hours too.
  const clock = edited.breaks?.length ? edited : { ...edited, lunchTime: String(minutesOf(unlistedBreaks)) };
  return [beginAt(clock, end, unlistedBreaks), endAt(clock, start, unlistedBreaks)].filter(isLeft);
}

/** Hours without times stand for all that was clocked until they were typed, and for as long a time at least. */
function coveredBy(typed: WorkDay, clock: WorkDay): [start: number, end: number] {
  if (startOf(typed)) return [began(typed), ended(typed)];
  const start = began(clock);
  const length = typed.duration + toMinutes(clock.lunchTime) * MINUTE_MS;
  const entered = startOfMinute({ ms: typedAt(typed), offset: 0 }).ms;
  return [start, Math.max(entered, start + length)];
}

export function joinClocks(
  { shift, records }: StoredShift,
  arriving: WorkDay,
  unlistedBreaks: readonly WorkDayBreak[] = [],
): WorkDay {
  if (isTyped(shift)) {
    // Whoever typed the hours has also chosen their job.
    const jobId = shift.jobId || arriving.jobId;
    const joined = mergeClockIns(shift, withHoursOf(shift, { ...arriving, jobId }), []);
    return keepClockOut(withHoursOf(shift, joined), arriving);
  }
  const end = ended(shift);
  const running = endBreak(arriving, startOf(shift));
  const clock = endAt(running, end, unlistedBreaks);
  const breaks = [...cutBreaks([...unlistedBreaks], 0, end), ...findEndedBreak(running, clock)];
  const joined = mergeClockIns(shift, clock, breaks);
  return isPaid(records) ? keepClockOut(withHoursOf(shift, joined), arriving) : joined;
}

/** The break that a clock was ended in, when it is recorded in minutes. */
function findEndedBreak(
  { lunchStartDate: startTime, breaks }: WorkDay,
  { startDate, endTime }: WorkDay,
): WorkDayBreak[] {
  const isOver = !startDate && startTime && endTime && instantOf(startTime) < instantOf(endTime);
  return isOver && !breaks?.length ? [{ startTime, endTime, duration: breakLength(startTime, endTime) }] : [];
}

/** Ends the earlier of two clocks where the later one began, which goes on with what was pressed on either. */
export function countOnce(
  { edited, unlistedBreaks }: ShiftEdit,
  other: StoredShift,
): [first: WorkDay, second: WorkDay] {
  const { shift } = other;
  if (isFollowing(shift, edited)) return [shift, beginAt(edited, ended(shift))];
  const [start, otherStart] = [began(edited), began(shift)];
  if (isFollowing(edited, shift)) return [endAt(edited, otherStart), shift];
  if (otherStart <= start) {
    const end = Math.min(start, otherStart + LONGEST_CLOCK);
    return [endAt(shift, end), takeOver({ shift: edited, records: [] }, shift)];
  }
  const end = Math.min(otherStart, start + LONGEST_CLOCK);
  return [endAt(edited, end, unlistedBreaks), takeOver(other, edited, unlistedBreaks)];
}

/** Clocks differ, and times are rounded or corrected: shifts that follow one another may overlap too. */
function isFollowing(first: WorkDay, second: WorkDay): boolean {
  const [start, end] = [began(second), ended(first)];
  const clockedOut = first.startDate ? Infinity : instantOf(first.timerEnd ?? first.endTime);
  return began(first) < start && end < ended(second) && Math.min(clockedOut, end) - start <= CLOCKS_DIFFER;
}

export const isPaid = (records: readonly WorkDay[]) => records.some(({ paid }) => paid);

export const isTyped = ({ timerStart }: WorkDay) => !timerStart;

/** No clock that arrives later changes hours that were typed or paid. */
export const areHoursSet = (shift: WorkDay, records: readonly WorkDay[]) => isTyped(shift) || isPaid(records);

const HOURS = ['startDate', 'startTime', 'endTime', 'duration', 'lunchStartDate', 'lunchTime', 'breaks'] as const;

/** What somebody has been paid for, or has typed, stays as it is. Notes, photos and the job still arrive. */
export function withHoursOf(source: WorkDay, workDay: WorkDay): WorkDay {
  const fields = [...HOURS, 'timerStart', 'timerEnd', 'tasks', 'activeTask'] as const;
  return { ...workDay, ...Object.fromEntries(fields.map((field) => [field, source[field] ?? null])) };
}

/** What becomes of a clock by what its owner has pressed on an earlier one while it ran: breaks, tasks, and the end. */
export function takeOver(
  { shift: clock, records }: StoredShift,
  earlier: WorkDay,
  unlistedBreaks: readonly WorkDayBreak[] = [],
): WorkDay {
  if (areHoursSet(clock, records)) return clock;
  const [start, end] = [began(clock), ended(clock)];
  const isSince = (time: string | null | undefined) => instantOf(time) >= start && instantOf(time) < end;
  // Whoever clocks in is back from her break, also when its end is pressed hours later, where it still ran.
  const isOwn = ({ startTime }: WorkDayBreak) => isSince(startTime);
  const breaks = cutBreaks(earlier.breaks?.filter(isOwn), start, end);
  const unlisted = cutBreaks(unlistedBreaks.filter(isOwn), start, end);
  const lunchStartDate = isSince(earlier.lunchStartDate) ? earlier.lunchStartDate : null;
  // But that end ends the next one too.
  const back = [...(earlier.breaks ?? []), ...unlistedBreaks].find((entry) => !isOwn(entry) && isSince(entry.endTime));
  const before = { ...earlier, breaks, lunchStartDate };
  const { minutesLeft, ...rests } = mergeBreaksOfClocks(clock, before, unlisted, back?.endTime);
  const minutes = minutesOf(unlisted) + minutesLeft;
  const taken = {
    ...clock,
    ...rests,
    lunchTime: minutes ? String(toMinutes(clock.lunchTime) + minutes) : clock.lunchTime,
    // One task runs at a time.
    tasks:
      clock.activeTask || clock.tasks?.length
        ? clock.tasks
        : earlier.tasks?.filter(({ startTime }) => isSince(startTime)),
    editHistory: [
      ...(clock.editHistory ?? []),
      ...(earlier.editHistory ?? []).filter(({ timestamp }) => timestamp > start),
    ],
  };
  const { endPosition, endLocation } = earlier;
  const isEnded = !earlier.startDate && !clock.timerEnd && ended(earlier) < end;
  const next = isEnded ? { ...endAt(taken, ended(earlier)), endPosition, endLocation } : settle(taken);
  const isChanged = Object.keys(changedFields(clock, next)).length > 0;
  return isChanged ? { ...next, updatedAt: (clock.updatedAt ?? 0) + 1 } : clock;
}

/** A break that was pressed on a shift after its end belongs to the clock that ran by then, also when that arrives after it. */
export function passBreaksOn({ shift, records }: StoredShift, clock: WorkDay): [shift: WorkDay, clock: WorkDay] {
  const [start, end] = [began(clock), ended(clock)];
  const isOfClock = ({ startTime }: WorkDayBreak) => start <= instantOf(startTime) && instantOf(startTime) < end;
  if (areHoursSet(shift, records) || ended(shift) > start || !shift.breaks?.some(isOfClock)) return [shift, clock];
  const breaks = shift.breaks.filter((entry) => !isOfClock(entry));
  const left = settle({ ...shift, breaks });
  // Its end came before the clock, and does not end that.
  const running = { ...shift, startDate: startOf(shift), tasks: null };
  return [left, takeOver({ shift: clock, records: [] }, running)];
}

/** A clock-out that came too late for its own shift ends the clock that ran by then, also when that arrives after it. */
export function endWhereLeft(clock: WorkDay, others: readonly StoredShift[]): WorkDay {
  const start = began(clock);
  const presses = others
    .filter(({ shift }) => (isTyped(shift) || ended(shift) <= start) && isLeftAfter(clock, shift))
    .map(({ shift }) => instantOf(shift.timerEnd))
    .filter((time) => time <= Date.now());
  return presses.length > 0 ? endAt(clock, Math.min(...presses)) : clock;
}

/** Whether somebody clocked out of a shift after a clock had begun that still runs, by more than two devices may differ. */
export function isLeftAfter(clock: WorkDay, shift: WorkDay): boolean {
  if (!clock.startDate) return false;
  // One that goes on after typed hours had begun before them.
  const start = Math.min(began(clock), instantOf(clock.timerStart ?? clock.startDate));
  const end = instantOf(shift.timerEnd);
  if (start !== end) return end > start + CLOCKS_DIFFER;
  // Rounding has given both the same time: the presses themselves tell.
  const pressesOf = ({ editHistory }: WorkDay) =>
    (editHistory ?? []).map(({ timestamp }) => timestamp).filter((time) => Math.abs(time - end) <= MOST_ROUNDED);
  const presses = pressesOf(clock);
  const begin = runsAgain(clock) ? Math.max(...presses) : Math.min(...presses);
  return presses.length > 0 && Math.max(...pressesOf(shift)) > begin + CLOCKS_DIFFER;
}

/** Without clock times a finished day can be clocked into again. It has hours, tasks and presses from before. */
const runsAgain = ({ startDate, startTime, timerEnd, duration }: WorkDay) =>
  Boolean(startDate && !startTime && (timerEnd || duration));

/** Ends a shift at a time, and leaves out what came after it. */
function endAt(workDay: WorkDay, time: number, unlistedBreaks: readonly WorkDayBreak[] = []): WorkDay {
  const start = parseTime(startOf(workDay));
  if (!start || ended(workDay) <= time) return workDay;
  const end = Math.max(start.ms, time);
  const breaks = workDay.breaks?.length ? cutBreaks(workDay.breaks, start.ms, end) : null;
  const late = minutesWithin(unlistedBreaks, end, Infinity);
  const minutes = late > 0 ? String(toMinutes(workDay.lunchTime) - late) : workDay.lunchTime;
  return settle({
    ...workDay,
    startDate: null,
    // Nobody has pressed this end, so it is no `timerEnd`: a clock-out that is still on its way may tell an earlier one.
    endTime: toRecordTime({ ...start, ms: end }),
    breaks,
    // Minutes count where no break is listed.
    lunchTime: breaks ? getLunchTimeFromBreaks(breaks) : minutes,
    tasks: workDay.tasks?.filter(({ startTime }) => instantOf(startTime) < end),
    // Counts where no clock times are recorded.
    duration: Math.max(0, workDay.duration + end - (workDay.startDate ? start.ms : ended(workDay))),
  });
}

/** Whoever clocks in again within an hour has not been home: another job began, or a break was clocked out for. */
const SAME_STAY = HOUR_MS;

/**
 * Whether somebody is at work at a time by another of their shifts. The end of a clock that was forgotten does not tell. One that
 * still runs has all hours until the next begins, for a day at most.
 */
export const isAtWork = (others: readonly WorkDay[], time: number, sameStay = SAME_STAY): boolean =>
  others.some((other) => {
    const start = began(other);
    const end = other.startDate ? start + LONGEST_CLOCK : ended(other);
    return start <= time && time < end + sameStay && (time < end || end - start <= LONGEST_SHIFT);
  });

/**
 * The earliest start of the day holds for whoever comes to work, not for somebody whom another clock has at work already: there
 * a clock begins when it was pressed.
 */
export function beginAtWork(company: Company, clock: WorkDay, others: readonly WorkDay[]): WorkDay {
  const press = findEarlyPress(company, clock);
  return press && isAtWork(others, press.ms) ? beginAt(clock, press.ms) : clock;
}

/** When a clock was pressed that the earliest start of the day has begin later. */
export function findEarlyPress(
  { minimumStartTime, quarterHourRounding }: Company,
  clock: WorkDay,
): OffsetTime | undefined {
  const start = parseTime(startOf(clock));
  if (!start || !minimumStartTime) return undefined;
  const rules = { startOfMinute: true, quarterHourRounding };
  const presses = clock.editHistory
    ?.map(({ timestamp }) => getMomentTime({ ...start, ms: timestamp }, rules))
    .filter((press) => press.ms < start.ms && getMomentTime(press, { ...rules, minimumStartTime }).ms === start.ms);
  return presses?.at(runsAgain(clock) ? -1 : 0);
}

/** Most clocks arrive as they are pressed. */
export const isNew = (clock: WorkDay, pressed = began(clock)): boolean =>
  Boolean(clock.startDate) && Math.abs(Date.now() - pressed) < CLOCKS_DIFFER;

function beginAt(workDay: WorkDay, begin: number, unlistedBreaks: readonly WorkDayBreak[] = []): WorkDay {
  const start = parseTime(startOf(workDay));
  if (!start) return workDay;
  const breaks = workDay.breaks?.length ? cutBreaks(workDay.breaks, begin, Infinity) : null;
  const early = minutesWithin(unlistedBreaks, start.ms, begin);
  const minutes = early > 0 ? String(toMinutes(workDay.lunchTime) - early) : workDay.lunchTime;
  const time = toRecordTime({ ...start, ms: begin });
  const { startTime, startDate, timerStart, duration } = workDay;
  const hoursSince = (from: number) => Math.max(0, ended(workDay) - from);
  const day = runsAgain(workDay) ? workDay.queryDate : toDay(time);
  // It may have been clocked into again, and has ended since.
  const isEarlier = (task: TaskHistoryEntry) =>
    !startTime && task.startTime !== '' && instantOf(task.startTime) < start.ms;
  const own = workDay.tasks?.filter((task) => !isEarlier(task)) ?? [];
  return settle({
    ...workDay,
    date: day,
    queryDate: day,
    startTime: startTime && time,
    ...(startDate && { startDate: time }),
    // Both count where no clock times are recorded.
    timerStart: startTime ? timerStart : time,
    breaks,
    lunchTime: breaks ? getLunchTimeFromBreaks(breaks) : minutes,
    tasks: workDay.tasks && [
      ...workDay.tasks.filter(isEarlier),
      ...splitTaskRuns(own, { ...start, ms: begin }, begin - start.ms)[1],
    ],
    duration: startDate ? duration : duration - hoursSince(start.ms) + hoursSince(begin),
  });
}

/** The late change of a shift that others have ended: without what came after that, and without hours once it is paid. */
export function leaveEnd(stored: readonly WorkDay[], { opened, edited, unlistedBreaks }: ShiftEdit): ShiftEdit {
  const shift = joinStored(stored);
  if (!shift || !opened) return { edited };
  if (areHoursSet(shift, stored)) return { opened, edited: withHoursOf(opened, edited) };
  const end = ended(shift);
  const breaks = edited.breaks && cutBreaks(edited.breaks, 0, end);
  const lunchTime = breaks ? getLunchTimeFromBreaks(breaks) : edited.lunchTime;
  const tasks = edited.tasks?.filter(({ startTime }) => instantOf(startTime) < end);
  const { endTime, timerEnd } = shift;
  const { duration } = opened;
  const ours = { ...edited, duration, startDate: null, endTime, timerEnd, breaks, lunchTime, tasks, updatedAt: 0 };
  return { opened, edited: ours, unlistedBreaks };
}

/** What of the breaks lies in a time. */
function cutBreaks(breaks: WorkDay['breaks'], from: number, to: number): WorkDayBreak[] {
  const offset = parseTime(breaks?.[0]?.startTime)?.offset ?? 0;
  const running = (breaks ?? []).filter(({ startTime, endTime }) => !endTime && instantOf(startTime) >= from);
  const ended = assignBreaks({ ms: from, offset }, { ms: to, offset }, breaks ?? []).breaks;
  return [...(ended ?? []), ...running];
}

const minutesWithin = (breaks: readonly WorkDayBreak[], from: number, to: number) =>
  toMinutes(getLunchTimeFromBreaks(cutBreaks([...breaks], from, to)));
