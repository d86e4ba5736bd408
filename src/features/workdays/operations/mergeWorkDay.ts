import { daysBetween, instantOf, toDay } from '@/domain/dates/dates';
import { dateRangeUncontained } from '@/domain/dates/timeSpans';
import { toMinutes } from '@/domain/pay/breakShares';
import { changedFields, mergeLists, withoutEmpty } from '@/domain/utils/mergeChanges';
import type { Instruction } from '@/domain/records/instruction';
import type { TaskHistoryEntry } from '@/domain/records/task';
import type { EditHistoryEntry, WorkDay, WorkDayBreak } from '@/domain/records/workDay';
import { validateBreaksOverlap } from '@/domain/workDays/breakChecks';
import { clockedSince } from '@/domain/workDays/clockedHours';
import { withClockedDuration } from '@/domain/workDays/formatWorkDay';
import { endLunchTimer } from '@/domain/workDays/lunchTimer';
import { moveTime, moveToDay, withTimes } from '@/domain/workDays/moveToDay';
import { buildEndedTaskWorkDayUpdate, endAtBreaks, joinTasks, limitRuns } from '@/domain/workDays/taskRuns';
import { hasPressedBreaks, readBreakMinutes } from '@/domain/workDays/shiftLog';
import { endOf } from '@/domain/workDays/shiftSpan';
import type { Maybe } from '@/domain/utils/types';
import type { ShiftEdit } from './planShift';

/** What a device or a form makes of a work day that was `opened`, while others have changed what is `stored`. */
interface Merge {
  stored: WorkDay;
  opened: WorkDay;
  edited: WorkDay;
  /** It was edited after the others had changed it. */
  isLater: boolean;
}

/** Who wins where both have changed a field. Of all that are not named, the later change counts. */
const WINNERS: { [Field in keyof WorkDay]?: (merge: Merge) => WorkDay[Field] } = {
  // Whoever ends a shift: it stays ended.
  startDate: (merge) =>
    merge.opened.startDate && !(merge.stored.startDate && merge.edited.startDate)
      ? null
      : pickLater(merge, 'startDate'),
  // The later change. Older records write the same in other ways, and a clock-out writes "0" where nothing stood.
  startTime: (merge) => pickLater(merge, 'startTime', instantOf),
  endTime: (merge) => pickLater(merge, 'endTime', instantOf),
  // Minutes that somebody has typed, over those that corrected times leave of a clocked break.
  lunchTime: (merge) => (isBreakPressed(merge) ? merge.stored.lunchTime : pickLater(merge, 'lunchTime', toMinutes)),
  // The later choice: a device that was long without a signal sends one of the morning with the press of the evening.
  jobId: (merge) => pickLater(byChoice(merge), 'jobId'),
  jobChosenAt: (merge) => pickLater(byChoice(merge), 'jobChosenAt'),
  // Both. Older records hold a text, of which the later one counts.
  notes: (merge) =>
    typeof merge.edited.notes === 'string'
      ? pickLater(merge, 'notes')
      : mergeBoth(merge, 'notes', ({ id }: Instruction) => id),
  // Both, by their instants: the same time can be written in several ways. One that both have corrected is still one.
  breaks: (merge) =>
    isBreakOfBoth(merge)
      ? (merge.isLater ? merge.edited : merge.stored).breaks
      : mergeBoth(merge, 'breaks', ({ startTime }: WorkDayBreak) => instantOf(startTime)),
  // Both. Two devices that end the same run of a task give it ids of their own.
  tasks: (merge) => mergeTasks(merge).tasks,
  activeTask: (merge) => mergeTasks(merge).activeTask,
  // Both, in the order in which the entries have arrived.
  editHistory: ({ stored, opened, edited }) => {
    // Two may press at the same moment, or right after a press of a phone that is ahead.
    const nameOf = ({ employeeId, timestamp, event }: EditHistoryEntry) => `${employeeId} ${timestamp} ${event}`;
    const known = [stored, opened].flatMap(({ editHistory }) => editHistory ?? []).map(nameOf);
    const added = edited.editHistory?.filter((entry) => !known.includes(nameOf(entry)));
    return [...(stored.editHistory ?? []), ...(added ?? [])];
  },
};

/**
 * Lays what was changed of a work day since it was opened over the work day as it stands now. It serves forms, and what a device
 * shows until the server has answered: what was pressed is told anew from the log when it arrives.
 */
export function mergeWorkDay(stored: WorkDay, opened: Maybe<WorkDay>, edited: WorkDay): WorkDay {
  const isLater = (edited.updatedAt ?? 0) >= (stored.updatedAt ?? 0);
  if (!opened) return isLater ? edited : stored;
  const day = findNewDay(stored, opened, edited);
  // The times that the other one has corrected come along.
  if (day) return mergeWorkDay(follow(stored, day), follow(opened, day), follow(edited, day));
  if (Object.keys(changedFields(opened, stored)).length === 0) {
    // A version that is older than the stored one would look like a restored backup.
    return isLater ? edited : { ...edited, updatedAt: (stored.updatedAt ?? 0) + 1 };
  }
  // What a form has typed of a finished shift stands.
  const [theirs, ours] = opened.startDate
    ? [endAtBreaks(stored, edited), endAtBreaks(edited, stored)]
    : [stored, edited];
  const merge = { stored: theirs, opened, edited: ours, isLater };
  const fields = Object.keys({ ...theirs, ...ours, startDate: null }) as (keyof WorkDay)[];
  const laid = Object.fromEntries(
    fields.map((field) => [field, WINNERS[field] ? WINNERS[field](merge) : pickLater(merge, field)]),
  ) as unknown as WorkDay;
  const merged = settle(fitTogether(laid, merge));
  const fitting = { ...merged, tasks: fitTasks(merged, stored) };
  const result = withoutEmpty({ ...fitting, updatedAt: stored.updatedAt, submittedBy: stored.submittedBy });
  // What stands already changes nothing.
  if (Object.keys(changedFields(stored, result)).length === 0) return stored;
  const updatedAt = Math.max(edited.updatedAt ?? 0, (stored.updatedAt ?? 0) + 1);
  return withoutEmpty({ ...result, updatedAt, submittedBy: edited.submittedBy });
}

/** The later change, where both have changed what is `read` of a field. */
function pickLater<Field extends keyof WorkDay>(
  { stored, opened, edited, isLater }: Merge,
  field: Field,
  read: (value: WorkDay[Field]) => unknown = (value) => value,
): WorkDay[Field] {
  const [theirs, before, ours] = [stored, opened, edited].map((version) => version[field]) as [never, never, never];
  if (!differ(before, ours)) return theirs;
  const isOverruled = differ(read(before), read(theirs)) && !(isLater && differ(read(before), read(ours)));
  return isOverruled ? theirs : ours;
}

const differ = (value: unknown, other: unknown) =>
  'value' in changedFields<{ value: unknown }>({ value }, { value: other });

const byChoice = (merge: Merge): Merge => ({
  ...merge,
  isLater: jobChosenAt(merge.edited) >= jobChosenAt(merge.stored),
});

const jobChosenAt = (workDay: WorkDay) => workDay.jobChosenAt ?? workDay.updatedAt ?? 0;

/** What either has added to a list, without what either has taken away. */
function mergeBoth<Item extends object>(
  { stored, opened, edited, isLater }: Merge,
  field: 'notes' | 'breaks' | 'tasks',
  keyOf: (item: Item) => string | number,
): Item[] {
  const listOf = ({ [field]: list }: WorkDay) => (Array.isArray(list) ? (list as unknown as Item[]) : []);
  const keyed = (workDay: WorkDay) => listOf(workDay).map((item) => ({ ...item, key: keyOf(item) }));
  const [now, before, after] = [keyed(stored), keyed(opened), keyed(edited)];
  const merged = isLater ? mergeLists(now, before, after, 'key') : mergeLists(after, before, now, 'key');
  return merged.map((item) => ({ ...item, key: undefined }));
}

/** Where both have chosen tasks for a clock, each runs until the next begins, or until the first of them has ended it. */
function mergeTasks(merge: Merge): Pick<WorkDay, 'tasks' | 'activeTask'> {
  const { stored, opened, edited } = merge;
  const tasks = mergeBoth(merge, 'tasks', ({ id, startTime }: TaskHistoryEntry) => instantOf(startTime) || id);
  const isChangedByBoth = [stored, edited].every(
    (version) => differ(opened.activeTask, version.activeTask) || differ(opened.tasks, version.tasks),
  );
  if (!opened.startDate || !isChangedByBoth) return { tasks, activeTask: pickLater(merge, 'activeTask') };
  const find = (runs: WorkDay['tasks'], { startTime }: Pick<TaskHistoryEntry, 'startTime'>) =>
    runs?.find((run) => instantOf(run.startTime) === instantOf(startTime));
  // Whoever clocks out ends a task only with the shift, which may have gone on.
  const lengthIn = (version: WorkDay, run: TaskHistoryEntry) =>
    !version.startDate && instantOf(run.endTime) === instantOf(endOf(version)) ? Infinity : run.duration;
  const ended = tasks.map((run) => {
    const [theirs, ours] = [find(stored.tasks, run), find(edited.tasks, run)];
    if (!theirs || !ours || find(opened.tasks, run)) return run;
    const [length, other] = [lengthIn(stored, theirs), lengthIn(edited, ours)];
    return (length === other ? theirs.duration > ours.duration : length < other) ? theirs : ours;
  });
  const chosen = [stored, edited].filter(({ activeTask }) => differ(opened.activeTask, activeTask));
  const running = (chosen.length > 0 ? chosen : [opened]).map(({ activeTask }) => ({
    ...opened,
    tasks: null,
    activeTask: activeTask && find(ended, activeTask) ? null : activeTask,
  }));
  return joinTasks({ ...opened, tasks: ended, activeTask: null }, ...running);
}

const isFinished = ({ stored, opened, edited }: Merge) => ![stored, opened, edited].some(({ startDate }) => startDate);

const isBreakPressed = (merge: Merge) =>
  isFinished(merge) && hasPressedBreaks(merge.opened) && hasPressedBreaks(merge.edited, merge.opened);

const isBreakOfBoth = (merge: Merge) =>
  isFinished(merge) &&
  merge.opened.breaks?.some((entry) => !hasBreak(merge.stored, entry) && !hasBreak(merge.edited, entry));

/** What two have changed of the hours may not fit together. */
function fitTogether(laid: WorkDay, merge: Merge): WorkDay {
  const { stored, opened, edited, isLater } = merge;
  // Whoever enters the hours of a day has not seen those that were clocked since.
  const isEntered = edited.editHistory?.at(-1)?.set?.duration !== undefined && laid.duration !== stored.duration;
  if (isEntered) return { ...laid, duration: edited.duration + clockedSince(opened, laid) };
  if (!isFinished(merge)) return laid;
  // A start after the end that the other sets, a break outside of its times or across another: the later one has seen a whole shift.
  const { date, queryDate, startTime, endTime, lunchTime, breaks, tasks } = isLater ? edited : stored;
  const isBroken = startTime && endTime && !isWhole(laid) && isWhole(stored) && isWhole(edited);
  const whole = isBroken ? { ...laid, date, queryDate, startTime, endTime, lunchTime, breaks, tasks } : laid;
  const isPressed = isBreakPressed(merge) && hasPressedBreaks(stored) && !hasPressedBreaks(whole);
  return isPressed ? { ...whole, lunchTime: String(readBreakMinutes(whole, whole)) } : whole;
}

const hasBreak = ({ breaks }: WorkDay, { startTime, endTime }: WorkDayBreak) =>
  breaks?.some(
    (entry) => instantOf(entry.startTime) === instantOf(startTime) && instantOf(entry.endTime) === instantOf(endTime),
  );

const isWhole = (workDay: WorkDay) =>
  instantOf(workDay.startTime) <= instantOf(workDay.endTime) &&
  validateBreaksOverlap(workDay.breaks) &&
  !workDay.breaks?.some((entry) => dateRangeUncontained(entry, workDay));

const follow = (workDay: WorkDay, day: string): WorkDay =>
  workDay.queryDate === day ? workDay : { ...moveToDay(workDay, day), queryDate: day };

/** An edit of a shift that somebody has moved to another day since it was opened: what it notes of its times comes along, too. */
export function followMoved(stored: WorkDay | undefined, edit: ShiftEdit): ShiftEdit {
  const { opened, edited } = edit;
  const isMoved = stored && opened && stored.queryDate !== opened.queryDate;
  const day = isMoved && findNewDay(stored, opened, edited);
  if (!day) return edit;
  const days = daysBetween(edited.queryDate, day);
  const move = (time: string) => moveTime(time, days);
  const editHistory = edited.editHistory?.map(({ set, ...entry }) => ({
    ...entry,
    set: set && withoutEmpty({ ...withTimes(set, move), shownEnd: set.shownEnd && move(set.shownEnd) }),
  }));
  return { opened: follow(opened, day), edited: { ...follow(edited, day), editHistory } };
}

/** Whether others have corrected the hours of a shift since it was `opened`, and what was `saved` then has changed these again. */
export function isCorrectedByBoth(opened: WorkDay, stored: WorkDay, saved: WorkDay): boolean {
  const hours = stored.startTime
    ? ({ startTime, endTime, lunchTime }: WorkDay) => [instantOf(startTime), instantOf(endTime), toMinutes(lunchTime)]
    : ({ duration }: WorkDay) => [duration];
  return !opened.startDate && differ(hours(opened), hours(stored)) && differ(hours(stored), hours(saved));
}

/** The day to which somebody has moved a finished shift as a whole. */
function findNewDay(stored: WorkDay, opened: WorkDay, edited: WorkDay): string | undefined {
  const moved = [stored, edited].filter(({ queryDate }) => queryDate !== opened.queryDate);
  const day = moved[0]?.queryDate;
  const isWhole = (workDay: WorkDay) =>
    (['startTime', 'endTime'] as const).every((field) => {
      const [before, after] = [opened[field], workDay[field]];
      return (
        before && after && daysBetween(toDay(before), toDay(after)) === daysBetween(opened.queryDate, workDay.queryDate)
      );
    });
  return moved.every((workDay) => workDay.queryDate === day && isWhole(workDay)) ? day : undefined;
}

/**
 * Without clock times tasks are paid by their own durations. Those of two people can be longer than the day together: then
 * what was stored first counts.
 */
function fitTasks(workDay: WorkDay, stored: WorkDay): WorkDay['tasks'] {
  const { startDate, startTime, endTime, duration, tasks } = workDay;
  const changes = changedFields(stored, workDay);
  const isTimed = startDate || (startTime && endTime);
  if (!tasks || isTimed || !('tasks' in changes || 'duration' in changes)) return tasks;
  const held = stored.tasks?.flatMap(({ id }) => tasks.find((run) => run.id === id) ?? []) ?? [];
  return limitRuns([...new Set([...held, ...tasks])], duration);
}

/** One may have ended a shift, or a break, that still runs for the other. Whoever clocks out ends her break too. */
export function settle(workDay: WorkDay): WorkDay {
  const { startDate, activeTask } = workDay;
  if (startDate) return startWaitingTask(withoutOpenBreaks(workDay, workDay.lunchStartDate));
  const end = workDay.endTime ?? workDay.timerEnd ?? undefined;
  const settled = withoutOpenBreaks(endBreak(workDay, end));
  // A second try finds its run.
  const isFiled = settled.tasks?.some(({ startTime }) => instantOf(startTime) === instantOf(activeTask?.startTime));
  const run = activeTask && !isFiled && buildEndedTaskWorkDayUpdate(activeTask, settled.tasks, false, end);
  const closed = { ...settled, activeTask: null, ...run };
  return closed.startTime && closed.endTime ? withClockedDuration(closed) : closed;
}

/** Somebody may have picked it during a break that another has ended. */
function startWaitingTask(workDay: WorkDay): WorkDay {
  const { activeTask, lunchStartDate, breaks } = workDay;
  if (!activeTask || activeTask.timerStart || lunchStartDate) return workDay;
  const end = breaks?.at(-1)?.endTime;
  const startTime = end && instantOf(end) > instantOf(activeTask.startTime) ? end : activeTask.startTime;
  return { ...workDay, activeTask: { ...activeTask, startTime, timerStart: startTime } };
}

export function endBreak(workDay: WorkDay, end: Maybe<string>): WorkDay {
  const { lunchStartDate, breaks } = workDay;
  const isResting = end && lunchStartDate && instantOf(lunchStartDate) < instantOf(end);
  return isResting ? endLunchTimer(workDay, { now: end, showBreakTimes: Boolean(breaks?.length) }) : workDay;
}

function withoutOpenBreaks(workDay: WorkDay, lunchStartDate: WorkDay['lunchStartDate'] = null): WorkDay {
  const breaks = workDay.breaks?.filter(({ endTime }) => lunchStartDate || endTime);
  return { ...workDay, lunchStartDate, breaks: breaks?.length ? breaks : null };
}

export const notesOf = ({ notes }: WorkDay) => (Array.isArray(notes) ? notes : []);
