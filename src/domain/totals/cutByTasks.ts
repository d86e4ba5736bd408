import { instantOf, parseTime } from '../dates/dates';
import type { WorkDaySegment } from '../pay/breakShares';
import { modifyLaborRate, modifyWage } from '../pay/laborRates';
import type { LaborRate } from '../records/laborRate';
import type { TaskHistoryEntry, WorkDayTask } from '../records/task';
import type { WorkDay } from '../records/workDay';
import { findWorkDayOverlap } from '../workDays/segments';
import { endInTime, limitRuns } from '../workDays/taskRuns';
import { type Cache, getValueFromCache } from './caches';

/** The work day by its task runs, each segment with the rate of its task, in the order they count. */
export function cutByTasks(
  workDay: WorkDay,
  laborRate: LaborRate,
  taskCache: Cache<WorkDayTask> | null | undefined,
): WorkDaySegment[] {
  const { employeeID, queryDate, overnightStartDate, duration, startTime, endTime, startDate, tasks } = workDay;
  const { lunchTime, breaks } = workDay;
  const owner = { employeeID, queryDate, overnightStartDate };
  const whole = { ...owner, duration, startTime, endTime, lunchTime, breaks, laborRate };
  // The hours of a running clock are still to come, and with them what its breaks and its ended tasks are paid.
  if (duration <= 0 && (startDate || isEmpty(workDay)))
    return [{ ...whole, duration: 0, lunchTime: null, breaks: null }];
  if (!tasks) return [whole];

  // A day of hours alone can be clocked into again: then it has those of its earlier runs.
  const began = instantOf(startDate);
  const ended = startDate ? tasks.filter((run) => instantOf(run.startTime) < began) : tasks;
  const isTimed = startTime && endTime;
  // Tasks share the hours of their day. Rounding can make them longer, and so can whoever writes past the app.
  const counted = isTimed ? ended : limitRuns(ended.map(endInTime), duration);
  const runs = counted.flatMap((run) => {
    const task = getValueFromCache(taskCache, run.taskId);
    return task ? getTaskWindow(run, task, laborRate) : [];
  });
  if (isTimed) return findWorkDayOverlap(whole, runs, { distributeLunchTime: 'remaining' }).combined;

  // Without times the runs take their durations, and what is left of the day is time without a task.
  const rest = runs.reduce((left, run) => left - run.duration, duration);
  const segments = runs.map((run) => ({ ...owner, ...run, startTime: run.startDate, endTime: run.endDate }));
  return rest > 0 ? [{ ...owner, duration: rest, laborRate }, ...segments] : segments;
}

/** Corrected to no hours, or left before the company's earliest start: neither breaks nor tasks are paid. */
function isEmpty({ startTime, endTime }: WorkDay): boolean {
  const [start, end] = [parseTime(startTime), parseTime(endTime)];
  return !start || !end || end.ms <= start.ms;
}

function getTaskWindow(run: TaskHistoryEntry, task: WorkDayTask, baseRate: LaborRate) {
  const { modifiesBaseWage, baseWageModifierType, baseWageModifierValue } = task;
  return {
    taskId: run.taskId,
    startDate: run.startTime,
    endDate: run.endTime,
    duration: run.duration,
    laborRate: modifiesBaseWage
      ? modifyLaborRate(baseRate, 'task', baseWageModifierType, 'overwrite', baseWageModifierValue)
      : baseRate,
    billableRate: task.billable
      ? modifyWage(baseRate.baseRate, task.billableRate, task.billableRateModifierType ?? 'fixed')
      : '',
  };
}
