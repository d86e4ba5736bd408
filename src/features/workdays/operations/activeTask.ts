import { type DateInput, latest } from '@/domain/dates/dates';
import type { WorkDay } from '@/domain/records/workDay';
import { atPlace } from '@/domain/workDays/clockTime';
import { deriveId } from '@/domain/workDays/derivedIds';
import {
  buildChangedTaskWorkDayUpdate,
  buildEndedTaskWorkDayUpdate,
  type TaskRunUpdate,
} from '@/domain/workDays/taskRuns';
import type { AppThunk } from '@/store/dispatch';
import { getActiveUser, getCompany } from '@/store/selectors/getters';
import { updateWorkDay } from './clock';

// Both resolve to what they changed of the work day. Nothing else of it is saved: the caller may be editing it. `onKept` hears of
// that as soon as the device has it, which will send it whatever happens.

type OnKept = (update: TaskRunUpdate) => void;

/** Files the running task, if any, and starts another one. During a break it waits. */
export function changeWorkDayTask(workDay: WorkDay, taskId: string, onKept?: OnKept): AppThunk<Promise<TaskRunUpdate>> {
  const { activeTask, tasks, startDate, lunchStartDate } = workDay;
  const isRunning = Boolean(startDate && !lunchStartDate);
  // The shift may count from a later time than its clock-in.
  const build = (now: DateInput) =>
    buildChangedTaskWorkDayUpdate(taskId, activeTask, tasks, isRunning, false, latest(now, startDate));
  return save(workDay, build, onKept);
}

/** Files the running task. */
export function endWorkDayTask(workDay: WorkDay, onKept?: OnKept): AppThunk<Promise<TaskRunUpdate>> {
  const build = (now: DateInput) => {
    if (!workDay.activeTask) throw new Error('missing-active-task');
    return buildEndedTaskWorkDayUpdate(workDay.activeTask, workDay.tasks, false, now);
  };
  return save(workDay, build, onKept);
}

function save(
  workDay: WorkDay,
  build: (now: DateInput) => TaskRunUpdate,
  onKept?: OnKept,
): AppThunk<Promise<TaskRunUpdate>> {
  return async (dispatch, getState) => {
    if (!getCompany(getState()).pin) throw new Error('missing-company-pin');
    const isOwn = getActiveUser(getState()).id === workDay.employeeID;
    const update = nameRun(workDay, build(isOwn ? Date.now() : atPlace(Date.now(), workDay)));
    await dispatch(updateWorkDay(workDay, update, () => onKept?.(update)));
    return update;
  };
}

/** The same run keeps its id in a second try, so that its time never counts twice. */
function nameRun({ id, activeTask }: WorkDay, update: TaskRunUpdate): TaskRunUpdate {
  const run = update.tasks?.at(-1);
  if (!run || !activeTask) return update;
  const named = { ...run, id: deriveId(id, activeTask.startTime) };
  return { ...update, tasks: [...(update.tasks ?? []).slice(0, -1), named] };
}
