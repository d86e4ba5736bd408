import { instantOf, parseTime } from '@/domain/dates/dates';
import { toMinutes } from '@/domain/pay/breakShares';
import { withoutEmpty } from '@/domain/utils/mergeChanges';
import type { WorkDay } from '@/domain/records/workDay';
import { getWorkDayNotes } from '@/domain/workDays/notes';
import { buildEndedTaskWorkDayUpdate } from '@/domain/workDays/taskRuns';
import { settle } from './mergeWorkDay';

/** Whether two clocks of one person ran at the same time. */
export function ranTogether(one: WorkDay, other: WorkDay): boolean {
  return began(one) < ended(other) && began(other) < ended(one);
}

/**
 * Makes one shift of two that were begun without knowing of each other: the running one, from the earlier start, with what
 * was entered into either. It is over when the arriving one is.
 */
export function mergeClockIns(running: WorkDay, arriving: WorkDay): WorkDay {
  const [first, second] = began(arriving) < began(running) ? [arriving, running] : [running, arriving];
  const { activeTask, tasks } = handOverTask(first, second);
  const breakMinutes = toMinutes(first.lunchTime) + toMinutes(second.lunchTime);
  const isOver = !arriving.startDate;
  const merged = settle({
    ...withoutEmpty(second),
    ...withoutEmpty(first),
    id: running.id,
    jobId: second.jobId || first.jobId,
    notes: [...getWorkDayNotes(first.notes), ...getWorkDayNotes(second.notes)],
    breaks: [...(first.breaks ?? []), ...(second.breaks ?? [])],
    lunchTime: breakMinutes > 0 ? String(breakMinutes) : (first.lunchTime ?? second.lunchTime),
    tasks: [...(tasks ?? []), ...(second.tasks ?? [])],
    activeTask: second.activeTask ?? activeTask,
    editHistory: [...(first.editHistory ?? []), ...(second.editHistory ?? [])],
    // Counts where no clock times are recorded.
    duration: running.duration + arriving.duration + (isOver ? began(arriving) - began(first) : 0),
    ...(isOver && { startDate: null, endTime: arriving.endTime, timerEnd: arriving.timerEnd }),
    submittedBy: arriving.submittedBy,
    updatedAt: Math.max(arriving.updatedAt ?? 0, (running.updatedAt ?? 0) + 1),
  });
  return withoutEmpty(merged);
}

/** One task runs at a time: that of the earlier clock ends where the later one began its own. */
function handOverTask(first: WorkDay, second: WorkDay): Pick<WorkDay, 'activeTask' | 'tasks'> {
  const { activeTask, tasks } = first;
  const handOver = second.tasks?.[0]?.startTime || second.activeTask?.startTime;
  if (!activeTask || !handOver) return { activeTask, tasks };
  return { tasks, ...buildEndedTaskWorkDayUpdate(activeTask, tasks, false, handOver) };
}

const began = ({ startDate, timerStart }: WorkDay) => parseTime(startDate ?? timerStart)?.ms ?? Infinity;

const ended = ({ startDate, timerEnd }: WorkDay) => (startDate ? Infinity : instantOf(timerEnd));
