import { changedFields, mergeLists, withoutUndefined } from '@/domain/mergeChanges';
import type { WorkDay } from '@/domain/records/workDay';
import { withClockedDuration } from '@/domain/workDays/formatWorkDay';
import { endLunchTimer } from '@/domain/workDays/lunchTimer';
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
    const merged = isLater ? mergeLists(now, before, after, key) : mergeLists(after, before, now, key);
    return merged.length > 0 ? merged : null;
  };
  const isEnded = opened.startDate && !(stored.startDate && edited.startDate);
  const merged = closeShift({
    ...stored,
    ...Object.fromEntries(ours),
    // Older records hold a text.
    ...(typeof edited.notes !== 'string' && {
      notes: mergeList('id', ({ notes }) => (Array.isArray(notes) ? notes : [])),
    }),
    breaks: mergeList('startTime', ({ breaks }) => breaks),
    tasks: mergeList('id', ({ tasks }) => tasks),
    editHistory: mergeList('timestamp', ({ editHistory }) => editHistory),
    ...(isEnded && { startDate: null }),
  });
  if (!merged.startTime && stored.startDate && isEnded) {
    // Without clock times a run adds to the hours, whatever was entered meanwhile.
    merged.duration = stored.duration + edited.duration - opened.duration;
  }
  const result = withoutUndefined({ ...merged, updatedAt: stored.updatedAt });
  if (Object.keys(changedFields(stored, result)).length === 0) return stored;
  return { ...result, updatedAt: Math.max(edited.updatedAt ?? 0, (stored.updatedAt ?? 0) + 1) };
}

/** One may have ended the shift while the other had it on a break or at a task. */
function closeShift(workDay: WorkDay): WorkDay {
  if (workDay.startDate) return workDay;
  const now = workDay.endTime ?? workDay.timerEnd ?? undefined;
  const showBreakTimes = Boolean(workDay.breaks?.length);
  const back = workDay.lunchStartDate ? endLunchTimer(workDay, { now, showBreakTimes }) : workDay;
  const ended = back.activeTask
    ? { ...back, ...buildEndedTaskWorkDayUpdate(back.activeTask, back.tasks, false, now) }
    : back;
  return ended.startTime && ended.endTime ? withClockedDuration(ended) : ended;
}
