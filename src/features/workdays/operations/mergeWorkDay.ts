import { changedFields, mergeLists, withoutEmpty } from '@/domain/utils/mergeChanges';
import type { TaskHistoryEntry } from '@/domain/records/task';
import type { WorkDay } from '@/domain/records/workDay';
import { withClockedDuration } from '@/domain/workDays/formatWorkDay';
import { buildEndedTaskWorkDayUpdate } from '@/domain/workDays/taskRuns';

type Maybe<T> = T | null | undefined;

/**
 * Lays what was changed of a work day since it was opened over the work day as it stands now. Where others changed the same,
 * the later change counts; but a shift that somebody ended stays ended. What stands already changes nothing.
 */
export function mergeWorkDay(stored: WorkDay, opened: Maybe<WorkDay>, edited: WorkDay): WorkDay {
  const isLater = (edited.updatedAt ?? 0) >= (stored.updatedAt ?? 0);
  if (!opened) return isLater ? edited : stored;
  const theirs = changedFields(opened, stored);
  if (Object.keys(theirs).length === 0) return edited;

  const ours = Object.entries(changedFields(opened, edited)).filter(([field]) => isLater || !(field in theirs));
  const mergeList = <Item extends object>(key: keyof Item, listOf: (workDay: WorkDay) => Maybe<Item[]>) => {
    const [now, before, after] = [listOf(stored) ?? [], listOf(opened) ?? [], listOf(edited) ?? []];
    return isLater ? mergeLists(now, before, after, key) : mergeLists(after, before, now, key);
  };
  const isEnded = opened.startDate && !(stored.startDate && edited.startDate);
  const merged = settle({
    ...stored,
    ...Object.fromEntries(ours),
    // Older records hold a text.
    ...(typeof edited.notes !== 'string' && {
      notes: mergeList('id', ({ notes }) => (Array.isArray(notes) ? notes : [])),
    }),
    breaks: mergeList('startTime', ({ breaks }) => breaks),
    editHistory: mergeList('timestamp', ({ editHistory }) => editHistory),
    tasks: mergeList('run', ({ tasks }) => tasks?.map(withRun)).map(withoutRun),
    ...(isEnded && { startDate: null }),
  });
  if (!merged.startTime && stored.startDate && isEnded) {
    // Without clock times a run adds to the hours, whatever was entered meanwhile.
    merged.duration = stored.duration + edited.duration - opened.duration;
  }
  const result = withoutEmpty({ ...merged, updatedAt: stored.updatedAt });
  if (Object.keys(changedFields(stored, result)).length === 0) return stored;
  return { ...result, updatedAt: Math.max(edited.updatedAt ?? 0, (stored.updatedAt ?? 0) + 1) };
}

type Run = TaskHistoryEntry & { run: string };

/** Two devices that end the same run of a task give it ids of their own. */
const withRun = (task: TaskHistoryEntry): Run => ({ ...task, run: task.startTime || task.id });

function withoutRun(marked: Run): TaskHistoryEntry {
  const { run: _, ...task } = marked;
  return task;
}

/** One may have ended a shift, or a break, that still runs for the other. */
function settle(workDay: WorkDay): WorkDay {
  const { startDate, activeTask, tasks } = workDay;
  const lunchStartDate = startDate ? workDay.lunchStartDate : null;
  const ended = workDay.breaks?.filter(({ endTime }) => lunchStartDate || endTime);
  const settled = { ...workDay, lunchStartDate, breaks: ended?.length ? ended : null };
  if (startDate) return settled;
  const end = workDay.endTime ?? workDay.timerEnd ?? undefined;
  const closed = activeTask ? { ...settled, ...buildEndedTaskWorkDayUpdate(activeTask, tasks, false, end) } : settled;
  return closed.startTime && closed.endTime ? withClockedDuration(closed) : closed;
}
