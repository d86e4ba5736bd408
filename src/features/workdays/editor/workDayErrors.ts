import { WorkDayFormats } from '@/domain/constants';
import { instantOf, parseTime, toDay } from '@/domain/dates/dates';
import type { Company } from '@/domain/records/company';
import type { TaskHistoryEntry } from '@/domain/records/task';
import type { WorkDay } from '@/domain/records/workDay';
import { validateBreaksComplete, validateBreaksOverlap, validateWorkDayRanges } from '@/domain/workDays/breakChecks';
import { getMomentTime } from '@/domain/workDays/clockTime';
import { calculateDetailedDuration, calculateDuration } from '@/domain/workDays/durations';
import { changedFields } from '@/domain/utils/mergeChanges';
import { validateEntireWorkDayTaskHistory } from '@/domain/workDays/taskHistoryChecks';
import type { EditorState, Marks } from './editorState';

export const FAULT_TEXTS = {
  pending: ['work_day:pending_employee_error_title', 'work_day:pending_employee_error_message'],
  notToday: ['common:incorrect_date', 'errors:incorrect_work_day_date_message'],
  incomplete: ['work_day:incomplete_error_title', 'work_day:incomplete_error_message'],
  overlap: ['work_day:overlapped_break_error_title', 'work_day:overlapped_break_error_message'],
  breakRange: ['errors:invalid_break_range_title', 'errors:invalid_break_range_message'],
  invalid_duration: ['errors:invalid_task_duration_title', 'errors:invalid_task_duration_message'],
  invalid_range: ['errors:invalid_task_range_title', 'errors:invalid_task_range_message'],
} as const;

export interface Fault {
  kind: keyof typeof FAULT_TEXTS;
  marks?: Marks;
}

type Rules = Pick<Company, 'timeFormatOption' | 'showBreakTimes' | 'breakRequired' | 'quarterHourRounding'>;
type Entered = Pick<EditorState, 'workDay' | 'hours' | 'minutes'>;

export interface Checks extends Rules {
  isPending?: boolean;
  needsJob?: boolean;
}

/** A company that has chosen no format enters hours and minutes. */
export const recordsTimes = ({ timeFormatOption }: Rules) => timeFormatOption === WorkDayFormats.detail;

/** Hours alone have no breaks. */
export const requiresBreak = (rules: Rules) => rules.breakRequired === true && recordsTimes(rules);

export function getDuration({ workDay, hours, minutes }: Entered, rules: Rules): number {
  const { startTime, lunchTime, endTime, breaks } = workDay;
  return recordsTimes(rules) && (startTime || endTime)
    ? calculateDetailedDuration(startTime, lunchTime, endTime, breaks)
    : calculateDuration(hours, minutes);
}

/** Whether entered hours run into what a clock has had so far. Without times they stand for all of their day. */
export function meetsClock({ workDay, hasTypedHours }: EditorState, rules: Rules, start: string): boolean {
  const { date, startTime, endTime } = workDay;
  const [from, until] = [instantOf(startTime), instantOf(endTime ?? startTime)];
  if (recordsTimes(rules)) return from < Date.now() && instantOf(start) < until;
  return hasTypedHours && (date ?? '') >= toDay(start);
}

/** Whether a clock that is started now belongs to the day. Shortly before midnight, rounding has it begin on the next one. */
function startsNow({ date }: WorkDay, { quarterHourRounding }: Rules): boolean {
  return [toDay(), toDay(getMomentTime(null, { quarterHourRounding }))].includes(toDay(date));
}

/** The first thing that keeps a work day from being saved. */
export function workDayErrors(entered: EditorState, checks: Checks, isClockIn = false): Fault | undefined {
  const { workDay, opened } = entered;
  if (checks.isPending) return { kind: 'pending' };
  // A new shift goes to the day on which its clock starts.
  if (isClockIn && opened && !startsNow(workDay, checks)) return { kind: 'notToday' };
  if (checks.needsJob && !workDay.jobId) return { kind: 'incomplete', marks: { jobIncomplete: true } };
  if (isClockIn || workDay.startDate) return undefined;

  const breakFault = recordsTimes(checks) && workDayBreaksErrors(workDay, checks);
  if (breakFault) return breakFault;
  if (!isTimeChanged(entered)) return undefined;
  const taskFault = validateEntireWorkDayTaskHistory(
    { ...workDay, duration: getDuration(entered, checks) },
    enteredRuns(entered),
  );
  if (taskFault) return { kind: taskFault };
  if (!recordsTimes(checks)) return undefined;

  const marks = {
    startTimeIncomplete: !workDay.startTime,
    endTimeIncomplete: !workDay.endTime,
    lunchTimeIncomplete: checks.breakRequired === true && !checks.showBreakTimes && !workDay.lunchTime,
  };
  return Object.values(marks).includes(true) ? { kind: 'incomplete', marks } : undefined;
}

const TIME_FIELDS = ['tasks', 'startTime', 'endTime', 'lunchTime', 'breaks'] as const;

/**
 * The clock's runs go on through break minutes and to its press, which can lie after the rounded end. The totals of a shift
 * with clock times leave that out, so it must not stop a correction.
 */
export function enteredRuns({ opened, workDay, hasTypedHours }: EditorState): TaskHistoryEntry[] {
  const runs = workDay.tasks ?? [];
  if (!opened?.timerStart || !workDay.startTime || hasTypedHours) return runs;
  // A run that moves with its day keeps its length.
  return runs.filter(({ id, duration }) => !opened.tasks?.some((old) => old.id === id && old.duration === duration));
}

/** What was saved before, maybe under other rules of the company, does not stop a new note. */
function isTimeChanged({ opened, workDay, hasTypedHours }: EditorState): boolean {
  if (!opened || hasTypedHours) return true;
  const changes = changedFields(opened, workDay);
  return TIME_FIELDS.some((field) => field in changes);
}

export function workDayBreaksErrors(workDay: WorkDay, { showBreakTimes }: Rules): Fault | undefined {
  const { breaks } = workDay;
  const breaksIncomplete = validateBreaksComplete(showBreakTimes ? breaks : null);
  if (Object.keys(breaksIncomplete).length > 0) return { kind: 'incomplete', marks: { breaksIncomplete } };
  if (!validateBreaksOverlap(breaks)) return { kind: 'overlap' };
  const invalidBreakRanges = validateWorkDayRanges(breaks, workDay);
  breaks?.forEach(({ startTime, endTime }, index) => {
    // It would count as no break at all.
    if ((parseTime(endTime)?.ms ?? Infinity) < instantOf(startTime)) invalidBreakRanges[index] = true;
  });
  return Object.keys(invalidBreakRanges).length > 0 ? { kind: 'breakRange', marks: { invalidBreakRanges } } : undefined;
}
