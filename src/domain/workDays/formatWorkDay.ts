import { WorkDayFormats } from '../constants';
import { clockText, type DateInput, instantOf, latest, parseTime, toDay } from '../dates/dates';
import { assignBreaks } from '../pay/breakShares';
import { generateUid } from '../utils/ids';
import type { Company } from '../records/company';
import type { ClockPhoto, GeoPosition, WorkDay, WorkDayBreak } from '../records/workDay';
import type { Maybe } from '../utils/types';
import { type ClockTimeOptions, getMomentTime, toRecordTime } from './clockTime';
import { calculateDetailedDuration, calculateDuration } from './durations';
import { breakLength, type BreakEvent, endLunchTimer, startLunchTimer } from './lunchTimer';
import { withDay } from './moveToDay';
import { splitTaskRuns } from './overnightTasks';
import { buildChangedTaskWorkDayUpdate, buildEndedTaskWorkDayUpdate } from './taskRuns';

/** The company's clock rules. `locationEnabled` also needs the GPS feature to be on. */
export type WorkDayFormatOptions = Pick<
  Company,
  'timeFormatOption' | 'locationEnabled' | 'showBreakTimes' | 'quarterHourRounding' | 'minimumStartTime'
>;

/** What happened, at most one of the four; none is an edit. */
export interface WorkDayEventFlags {
  startingTimer?: boolean;
  startingLunch?: boolean;
  endingLunch?: boolean;
  endingTimer?: boolean;
  /** Stands for now. */
  testingCurrentTime?: DateInput;
}

export interface WorkDayInput {
  /** Entered hours and minutes, for work days without clock times. */
  hours?: string;
  minutes?: string;
  position?: GeoPosition | null;
  /** A photo that waits on the device for its upload. */
  localPhoto?: ClockPhoto | null;
  employeeId: string;
  /** What an edit was made of. */
  opened?: OpenedShift | null;
  /** Who saves. */
  submittedBy: string;
}

type ClockTimes = Pick<WorkDay, 'startTime' | 'endTime'>;
type OpenedShift = ClockTimes & Pick<WorkDay, 'tasks'>;

/** Turns an edit or a clock event into the record to be stored. */
export function formatWorkDay(
  record: Omit<WorkDay, 'id'> & { id?: string },
  input: WorkDayInput,
  options: WorkDayFormatOptions,
  event: WorkDayEventFlags = {},
): WorkDay {
  const now = event.testingCurrentTime ?? Date.now();
  const isEdit = !(event.startingTimer || event.startingLunch || event.endingLunch || event.endingTimer);
  const detailed = hasClockTimes(record, input, options, event);
  const { date } = withDay(record);
  const day = toDay(date) || date;

  let workDay: WorkDay = {
    ...record,
    id: record.id || generateUid(),
    date: day,
    queryDate: day,
    duration: record.duration || 0,
    employeeID: input.employeeId,
    submittedBy: input.submittedBy,
    updatedAt: parseTime(now)?.ms ?? Date.now(),
  };
  workDay = applyBreakEvent(workDay, event, { ...options, position: input.position, now });
  workDay = detailed
    ? buildDetailedTimes(workDay, event, options, now, isEdit ? input.opened : record)
    : { ...workDay, startTime: null, endTime: null, lunchTime: null };
  if (event.endingTimer) workDay = stopTimer(workDay, options, now);

  if (event.startingTimer || workDay.startDate) {
    workDay = runTimer(workDay, options, event, now);
  } else {
    workDay = detailed
      ? withClockedDuration(workDay)
      : { ...workDay, duration: enteredDuration(record, input, options, event, now) };
    if (detailed && isEdit && input.opened && workDay.tasks) workDay.tasks = fitTaskRuns(workDay, input.opened);
    // Tasks go with the hours that were taken back: they are paid by their own durations.
    if (!detailed && workDay.duration === 0) workDay.tasks = null;
    if (workDay.activeTask) workDay.activeTask = null;
  }
  return { ...workDay, ...clockEvidence(input, options, event) };
}

/** A shift keeps its times when the company changes to hours alone, until somebody enters other hours. */
function hasClockTimes(
  { startTime, startDate, duration }: Pick<WorkDay, 'startTime' | 'startDate' | 'duration'>,
  { hours, minutes }: WorkDayInput,
  { timeFormatOption }: WorkDayFormatOptions,
  { startingTimer }: WorkDayEventFlags,
): boolean {
  const isDetailed = timeFormatOption === WorkDayFormats.detail;
  if (startingTimer) return isDetailed;
  return Boolean(startTime) && (isDetailed || Boolean(startDate) || calculateDuration(hours, minutes) === duration);
}

/**
 * The start, end and break minutes of a work day that records clock times. To those that were `standing`, the rules of their own day
 * were applied: those of today do not move them.
 */
function buildDetailedTimes(
  workDay: WorkDay,
  { startingTimer, endingTimer }: WorkDayEventFlags,
  { quarterHourRounding, minimumStartTime }: WorkDayFormatOptions,
  now: DateInput,
  standing: Maybe<ClockTimes>,
): WorkDay {
  const endRules = { startOfMinute: true, quarterHourRounding };
  const startRules = { ...endRules, minimumStartTime };
  const press = (clockRules: ClockTimeOptions) => toRecordTime(getMomentTime(now, clockRules));
  const enter = (time: Maybe<string>, before: Maybe<string>, clockRules: ClockTimeOptions) =>
    toRecordTime(getMomentTime(time, isSameClock(time, before) ? { startOfMinute: true } : clockRules));
  const { startTime, endTime } = startingTimer ? {} : workDay;
  return {
    ...workDay,
    startTime: startTime ? enter(startTime, standing?.startTime, startRules) : press(startRules),
    endTime: endingTimer ? press(endRules) : parseTime(endTime) && enter(endTime, standing?.endTime, endRules),
    lunchTime: startingTimer || (workDay.startDate && !endingTimer && !workDay.lunchTime) ? null : minutesText(workDay),
  };
}

/** Also on another day: a shift that is moved keeps its clock times. */
function isSameClock(one: Maybe<string>, other: Maybe<string>): boolean {
  const [time, otherTime] = [parseTime(one), parseTime(other)];
  return time !== null && otherTime !== null && clockText(time) === clockText(otherTime);
}

function minutesText({ lunchTime }: WorkDay): string {
  const minutes = lunchTime?.trim();
  return minutes && !Number.isNaN(Number(minutes)) ? minutes : '0';
}

/** Tasks pause with the employee: a break closes the running one and starts the one picked meanwhile. */
function applyBreakEvent(workDay: WorkDay, event: WorkDayEventFlags, at: BreakEvent): WorkDay {
  const { now, quarterHourRounding } = at;
  if (event.startingLunch) {
    const onBreak = startLunchTimer(workDay, at);
    const { activeTask, tasks } = onBreak;
    return activeTask
      ? { ...onBreak, ...buildEndedTaskWorkDayUpdate(activeTask, tasks, quarterHourRounding, now) }
      : onBreak;
  }
  if (!event.endingLunch && !(event.endingTimer && workDay.lunchStartDate)) return workDay;
  const back = endLunchTimer(workDay, at);
  const { activeTask, tasks, startDate } = back;
  const taskStart = now && latest(now, startDate);
  return event.endingLunch && activeTask
    ? { ...back, ...buildChangedTaskWorkDayUpdate(activeTask.id, null, tasks, true, quarterHourRounding, taskStart) }
    : back;
}

function stopTimer(workDay: WorkDay, { quarterHourRounding }: WorkDayFormatOptions, now: DateInput): WorkDay {
  const { startDate: _, ...stopped } = workDay;
  const { activeTask, endTime } = stopped;
  const close = (end: DateInput) => activeTask && buildEndedTaskWorkDayUpdate(activeTask, stopped.tasks, false, end);
  if (endTime) return { ...stopped, timerEnd: endTime, ...close(now) };
  // Without clock times the runs are paid as they are, so none may reach over the rounded end.
  const end = getMomentTime(now, { startOfMinute: true, quarterHourRounding });
  const closed = { ...stopped, timerEnd: toRecordTime(end), ...close(end) };
  return closed.tasks ? { ...closed, tasks: splitTaskRuns(closed.tasks, end, Infinity)[0] } : closed;
}

function runTimer(
  workDay: WorkDay,
  { quarterHourRounding, minimumStartTime }: WorkDayFormatOptions,
  { startingTimer }: WorkDayEventFlags,
  now: DateInput,
): WorkDay {
  const clockRules = { startOfMinute: true, quarterHourRounding, minimumStartTime };
  const startDate = workDay.startDate || toRecordTime(getMomentTime(now, clockRules));
  const running = { ...workDay, startDate, timerStart: startDate, paid: null };
  // Rounding can move a clock-in to the next day. Hours that a day has already keep it where it is.
  if (startingTimer && !running.duration) running.date = running.queryDate = toDay(startDate);
  return startingTimer && running.activeTask
    ? { ...running, activeTask: { ...running.activeTask, timerStart: startDate, startTime: startDate } }
    : running;
}

/** Counts breaks and worked time anew from the clock times. */
export function withClockedDuration(workDay: WorkDay): WorkDay {
  const breaks = workDay.breaks?.map((entry): WorkDayBreak => {
    return entry.endTime ? { ...entry, duration: breakLength(entry.startTime, entry.endTime) } : entry;
  });
  const { startTime, endTime } = workDay;
  const [start, end] = [parseTime(startTime), parseTime(endTime)];
  // No minute lies in two of them.
  const lunchTime = breaks?.length && start && end ? assignBreaks(start, end, breaks).lunchTime : workDay.lunchTime;
  const counted = breaks ? { ...workDay, breaks, lunchTime } : workDay;
  return { ...counted, duration: calculateDetailedDuration(startTime, lunchTime, endTime) };
}

/**
 * A corrected shift takes what lies within it: runs that the clock has filed go to its press. Where none does because the whole
 * shift has moved to other hours, they go along.
 */
function fitTaskRuns(workDay: WorkDay, opened: OpenedShift): WorkDay['tasks'] {
  const [start, end] = [instantOf(workDay.startTime), instantOf(workDay.endTime)];
  const [oldStart, oldEnd] = [instantOf(opened.startTime), instantOf(opened.endTime)];
  if (start === oldStart && end === oldEnd) return workDay.tasks;
  const runs = findRunsWithin(workDay);
  const isMoved = oldStart < oldEnd && (end <= oldStart || oldEnd <= start);
  if (!isMoved || runs?.length) return runs;
  const { offset = 0 } = parseTime(workDay.startTime) ?? {};
  const move = (time: string) => toRecordTime({ ms: instantOf(time) + start - oldStart, offset });
  const tasks = workDay.tasks?.flatMap((run) => {
    const before = opened.tasks?.find(({ id }) => id === run.id);
    return before ? { ...run, startTime: move(before.startTime), endTime: move(before.endTime) } : [];
  });
  return findRunsWithin({ ...workDay, tasks });
}

/** What a finished shift with clock times counts of its tasks. */
export function findRunsWithin({ startTime, endTime, tasks }: WorkDay): WorkDay['tasks'] {
  const [start, end] = [parseTime(startTime), parseTime(endTime)];
  if (!tasks || !start || !end) return tasks;
  return splitTaskRuns(splitTaskRuns(tasks, start, 0)[1], end, Infinity)[0];
}

/** Without clock times the hours are those entered; a clock-out adds its run to them. */
function enteredDuration(
  record: Pick<WorkDay, 'duration' | 'timerStart'>,
  input: WorkDayInput,
  { quarterHourRounding }: WorkDayFormatOptions,
  event: WorkDayEventFlags,
  now: DateInput,
): number {
  if (!event.endingTimer) return calculateDuration(input.hours, input.minutes);
  const timerStart = parseTime(record.timerStart);
  const end = getMomentTime(now, { startOfMinute: true, quarterHourRounding });
  return (record.duration || 0) + (timerStart ? Math.max(0, end.ms - timerStart.ms) : 0);
}

/** Where the employee clocked, and their photo. The address follows. */
function clockEvidence(
  { position, localPhoto }: WorkDayInput,
  { locationEnabled }: WorkDayFormatOptions,
  { startingTimer, endingTimer }: WorkDayEventFlags,
): Partial<WorkDay> {
  const located = locationEnabled && position;
  if (startingTimer) {
    return {
      ...(located && { startPosition: position, startLocation: null }),
      ...(localPhoto && { clockInPhotoLocal: localPhoto }),
    };
  }
  if (endingTimer) {
    return {
      ...(located && { endPosition: position, endLocation: null }),
      ...(localPhoto && { clockOutPhotoLocal: localPhoto }),
    };
  }
  return {};
}
