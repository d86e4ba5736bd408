import type { WorkDay } from '@/domain/records/workDay';
import { calculateDurationOnLunch } from '@/domain/recordedDates/dayChecks';
import { calcLunchTimeMs } from '@/domain/workDays/durations';

interface ShownTime {
  duration: number;
  timerStartDate?: string;
  timerBreakMs?: number;
}

/** The hours of a row's first line. They stand still during a break. */
export function getWorkedTime(workDay: WorkDay, isDetailed: boolean): ShownTime {
  const { duration, startDate, startTime, lunchStartDate, lunchTime } = workDay;
  if (lunchStartDate) return { duration: isDetailed && startTime ? calculateDurationOnLunch(workDay) : duration };
  return startDate ? { duration, timerStartDate: startDate, timerBreakMs: calcLunchTimeMs(lunchTime) } : { duration };
}

/** One's own work day offers notes and tasks before it has any; of a split shift only the first half does. */
export function getRowButtons(workDay: WorkDay, viewerId: string | null | undefined) {
  const isOwn = workDay.employeeID === viewerId && !workDay.overnightStartId;
  return {
    hasNotes: isOwn || Boolean(workDay.notes?.length),
    hasTasks: isOwn || Boolean(workDay.tasks?.length || workDay.activeTask),
  };
}
