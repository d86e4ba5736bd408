import { type DateInput, MINUTE_MS, type OffsetTime, parseTime } from '../dates/dates';
import { generateUid } from '../utils/ids';
import type { ActiveTask, TaskHistoryEntry } from '../records/task';
import type { WorkDay } from '../records/workDay';
import { getMomentTime, toRecordTime } from './clockTime';

/** To be laid over a work day; without `tasks` its history stays as it is. */
export type TaskRunUpdate = Required<Pick<WorkDay, 'activeTask'>> & Pick<WorkDay, 'tasks'>;

type History = readonly TaskHistoryEntry[] | null | undefined;

/** Files the running task; a run of less than a minute is dropped. */
export function buildEndedTaskWorkDayUpdate(
  task: ActiveTask,
  history: History,
  quarterHourRounding = false,
  now?: DateInput,
): TaskRunUpdate {
  const end = getMomentTime(now, { startOfMinute: true, quarterHourRounding });
  return { activeTask: null, ...fileRun(task, history, end) };
}

/** Starts a task, and files the one that ran before it. */
export function buildChangedTaskWorkDayUpdate(
  taskId: string,
  previousTask: ActiveTask | null | undefined,
  history: History,
  timerRunning: boolean,
  quarterHourRounding = false,
  now?: DateInput,
): TaskRunUpdate {
  const start = getMomentTime(now, { startOfMinute: true, quarterHourRounding });
  const startTime = toRecordTime(start);
  const activeTask: ActiveTask = {
    id: taskId,
    duration: 0,
    timerStart: timerRunning ? startTime : null,
    startTime,
    endTime: null,
  };
  return { activeTask, ...(previousTask && fileRun(previousTask, history, start)) };
}

function fileRun(task: ActiveTask, history: History, end: OffsetTime): { tasks?: TaskHistoryEntry[] } {
  const timerStart = parseTime(task.timerStart);
  const duration = (task.duration || 0) + (timerStart ? end.ms - timerStart.ms : 0);
  if (duration < MINUTE_MS) return {};
  const run = { id: generateUid(), taskId: task.id, duration, startTime: task.startTime, endTime: toRecordTime(end) };
  return { tasks: [...(history ?? []), run] };
}
