import { parseTime } from '../dates/dates';
import type { TaskHistoryEntry } from '../records/task';
import type { WorkDay } from '../records/workDay';
import { dateRangeUncontained } from '../dates/timeSpans';

/** Whether the total time of all tasks fits into the work day; without hours so far there is nothing to check. */
export function validateWorkDayTaskDuration(workDay: WorkDay, total: number): boolean {
  const start = parseTime(workDay.startDate);
  if (start) return total <= Date.now() - start.ms;
  return !workDay.duration || total <= workDay.duration;
}

export function validateWorkDayTaskRange(workDay: WorkDay, run: TaskHistoryEntry): boolean {
  return !dateRangeUncontained(run, workDay);
}

export function validateEntireWorkDayTaskHistory(
  workDay: WorkDay,
  history: readonly TaskHistoryEntry[],
): 'invalid_duration' | 'invalid_range' | undefined {
  const total = history.reduce((sum, { duration }) => sum + duration, 0);
  if (!validateWorkDayTaskDuration(workDay, total)) return 'invalid_duration';
  return history.every((run) => validateWorkDayTaskRange(workDay, run)) ? undefined : 'invalid_range';
}
