import { parseTime } from '../dates/dates';
import type { WorkDaySegment } from '../pay/breakShares';
import { modifyLaborRate, modifyWage } from '../pay/laborRates';
import type { LaborRate } from '../records/laborRate';
import type { TaskHistoryEntry, WorkDayTask } from '../records/task';
import type { WorkDay } from '../records/workDay';
import { findWorkDayOverlap } from '../workDays/segments';
import { type Cache, getValueFromCache } from './caches';

/** The work day by its task runs, each segment with the rate of its task, in the order they count. */
export function cutByTasks(
  workDay: WorkDay,
  laborRate: LaborRate,
  taskCache: Cache<WorkDayTask> | null | undefined,
): WorkDaySegment[] {
  const { employeeID, queryDate, overnightStartDate, duration, startTime, endTime, startDate, tasks } = workDay;
  const owner = { employeeID, queryDate, overnightStartDate };
  // The hours of a running clock are still to come, and so is what its breaks are paid.
  const isUncounted = duration <= 0 && (Boolean(startDate) || isEmpty(workDay));
  const { lunchTime, breaks } = isUncounted ? { lunchTime: null, breaks: null } : workDay;
  const whole = { ...owner, duration, startTime, endTime, lunchTime, breaks, laborRate };
  if (duration <= 0 && isEmpty(workDay)) return [{ ...whole, duration: 0 }];
  if (!tasks) return [whole];

  const runs = tasks.flatMap((run) => {
    const task = getValueFromCache(taskCache, run.taskId);
    return task ? getTaskWindow(run, task, laborRate) : [];
  });
  if (startTime && endTime) return findWorkDayOverlap(whole, runs, { distributeLunchTime: 'remaining' }).combined;

  // Without times the runs take their durations, and what is left of the day is time without a task.
  const rest = runs.reduce((left, run) => left - run.duration, duration);
  const segments = runs.map((run) => ({ ...owner, ...run, startTime: run.startDate, endTime: run.endDate }));
  return rest > 0 ? [{ ...owner, duration: rest, laborRate }, ...segments] : segments;
}

/** Corrected to no hours, or left before the company's earliest start: neither breaks nor tasks are paid. */
function isEmpty({ startDate, startTime, endTime }: WorkDay): boolean {
  const [start, end] = [parseTime(startTime), parseTime(endTime)];
  return start && end ? end.ms <= start.ms : !startDate;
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
